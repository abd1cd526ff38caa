/*
 * Runs one load of the design tables as a chain of states, from comparing the local revision with
 * the server's to installing tables and recording what the device keeps. A state's begin does its
 * work at once or starts a request or a background job, and go hands a LoadOrder to the next
 * state. What several states need lies in the public fields of LoadFSM, so the states that read
 * the revisions come before those that decide by them. Exceptions in begin or in a callback end in
 * step, which changes to the error state.
 */
#include "refdata/loader/LoadFSM.h"

#include "core/base/Log.h"
#include "core/services/AsyncJobManager.h"
#include "engine/storage/Package.h"
#include "net/api/AsyncHttpCall_Native.h"
#include "net/config/AppConfig.h"
#include "refdata/store/RefDataFile.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/RefBlackListManager.h"

namespace tarnhold {

namespace {

// Base of the states. A state begins in the run that enters it, asks for one thing after the other, and names the
// next state. An error in any of its steps ends the load.
class LoadStateBehaviour : public HWModule::FSM::StateBehaviour<LoadOrder> {
public:
    void setOwner(Ptr<HWModule::FSM::FiniteStateMachine<LoadOrder>> owner) final;
    void onEnter(Ptr<StateBehaviour> prev_state, Shared<LoadOrder> param) final;
    void update() final;

protected:
    virtual void begin(const LoadOrder& order) {}

    void go(int state, LoadOrder order = {});
    // Fetches what the endpoint has under this name.
    void request(const std::string& name, std::function<void(const std::string& body)> then);
    // Works on another thread; then hears whether that came to its end.
    void inBackground(std::function<void()> work, std::function<void(bool success)> then);

    Ptr<LoadFSM> _load_fsm;

private:
    void step(const std::function<void()>& action);
    // The step, unless the load is gone by then.
    template <class... Args>
    auto whileLoading(std::function<void(Args...)> action);

    // What onEnter received, held until the next update takes it out; null when the change of
    // state brought no order.
    Shared<LoadOrder> _order;
    // True from onEnter to the update that calls begin, so that begin runs once for each entry and
    // later updates do nothing while an answer is pending.
    bool _entered = false;
};

template <int type>
struct LoadState : LoadStateBehaviour {
    int getType() const override { return type; }
};

// The revision of what the device keeps, else of what the package carries.
struct LoadState_ReadLocalRevision : LoadState<LoadStateType::read_local_revision> {
    void begin(const LoadOrder&) override {
        if (const auto revision = _load_fsm->cache().revision()) {
            _load_fsm->local_revision = *revision;
            go(LoadStateType::read_remote_revision);
        } else {
            // Without a revision, nothing can be compared with the server's, so leftovers in the
            // cache go and the package takes over.
            _load_fsm->cache().clear();
            go(LoadStateType::load_from_inbuild_revision);
        }
    }
};

struct LoadState_LoadFromInBuildRevision : LoadState<LoadStateType::load_from_inbuild_revision> {
    void begin(const LoadOrder&) override {
        _load_fsm->local_is_package = true;
        // A failure here doesn't end the load: local_revision keeps its -1, which makes nextState
        // choose the full download outside review mode.
        guarded("revision of the package's design tables", [&] {
            const auto file = engine::readPackageFile(LoadFSM::makeLocalPathInBuild("inbuild_refdata_revision"));
            if (file) _load_fsm->local_revision = readRevision(*file);
        });
        go(LoadStateType::read_remote_revision);
    }
};

struct LoadState_ReadRemoteRevision : LoadState<LoadStateType::read_remote_revision> {
    void begin(const LoadOrder&) override {
        request("revision", [this](const std::string& revision) {
            _load_fsm->remote_revision = readRevision(revision);
            // Asked for inside the first answer, so both remote revisions are set when nextState
            // runs.
            request("cs_revision", [this](const std::string& cs_revision) {
                _load_fsm->remote_cs_revision = readRevision(cs_revision);
                go(nextState());
            });
        });
    }
    // The order of the tests matters. Review mode wins over any revision, and -1 must be caught
    // before it is compared with the server's. With 7 here and 7 there the cache is read, even if
    // the 7 is the package's: load_from_cache then finds no file and passes on to the package.
    // With 7 here and 9 there, can_patch decides.
    int nextState() const {
        if (AppConfig::review_mode) return LoadStateType::load_from_inbuild;
        if (_load_fsm->local_revision == -1) return LoadStateType::download_all_in_one;
        if (_load_fsm->local_revision == _load_fsm->remote_revision) return LoadStateType::load_from_cache;
        // A patch needs kept tables to work on, which the package path doesn't have, and a store
        // that has counted no failures.
        const bool can_patch = !_load_fsm->local_is_package && RefDataManager::getFailureCount() == 0;
        return can_patch ? LoadStateType::check_table_revision : LoadStateType::download_all_in_one;
    }
};

struct LoadState_CheckTableRevision : LoadState<LoadStateType::check_table_revision> {
    void begin(const LoadOrder&) override {
        request("table_revision", [this](const std::string& answer) {
            // An empty answer becomes a null object instead of being parsed, and so leads to the
            // full download below.
            const JsonObject remote = answer.empty() ? JsonObject(nullptr) : JsonObject(answer);
            const JsonObject local = _load_fsm->cache().tableRevisions();
            // A patch can neither follow a server that names no tables nor take a table away. And where nobody knows what
            // has changed, it would ask for every table by itself.
            if (!remote || remote.getMap()->empty() || !local || lacksOneOf(remote, local))
                return go(LoadStateType::download_all_in_one);
            // Kept for save_revision, which writes it after the patched tables have been
            // installed.
            _load_fsm->remote_table_revision = remote;
            go(LoadStateType::partial_download_tables, {.tables = changedTables(remote, local)});
        });
    }
    static bool lacksOneOf(const JsonObject& remote, const JsonObject& local) {
        for (const auto& [table, revision] : *local.getMap())
            if (!remote.contains(table)) return true;
        return false;
    }
    // With a:3, b:5, c:1 on the server and a:3, b:4 here, the answer is b and c. It can be empty;
    // the patch then adds nothing, and the new revision is still saved.
    static std::vector<std::string> changedTables(const JsonObject& remote, const JsonObject& local) {
        std::vector<std::string> changed;
        for (const auto& [table, value] : *remote.getMap()) {
            const int revision = remote.getInteger(table);
            bool same = false;
            // A kept revision that can't be read leaves same at false, so its table is fetched
            // again. The server's value is read outside guarded, so a failure there ends the load.
            if (local && local.contains(table))
                guarded("revision of a kept table", [&] { same = local.getInteger(table) == revision; });
            if (!same) changed.push_back(table);
        }
        return changed;
    }
};

struct LoadState_PartialDownloadTables : LoadState<LoadStateType::partial_download_tables> {
    void begin(const LoadOrder& order) override {
        // Copied, because the order is gone when begin returns, while the requests still need the
        // names.
        _update_table_list = order.tables;
        _patch_tables.clear();
        download(0);
    }
    // Fetches one table after the other; each answer starts the next request. With a, b and c, of
    // which b isn't registered, it asks for jsa and jsc, then patches. An empty list goes straight
    // to the patch.
    void download(std::size_t index) {
        while (index < _update_table_list.size() && !RefDataManager::IsRegisteredTable(_update_table_list[index]))
            ++index;
        if (index == _update_table_list.size()) return patch();
        request("js" + _update_table_list[index], [this, index](const std::string& json) {
            _patch_tables.set(_update_table_list[index], json);
            download(index + 1);
        });
    }
    void patch() {
        // The job owns a copy of the cache object and the moved tables. It doesn't use this,
        // because it runs on another thread and may outlast the load.
        const auto work = [cache = _load_fsm->cache(), patch_tables = std::move(_patch_tables)] {
            const auto file = cache.tables();
            // Thrown inside the job, so it arrives below as success == false.
            if (!file) throw FormatError("the kept design tables are gone");
            RefDataFile::Tables tables = RefDataFile::readAllInOne(*file);
            RefDataFile::updateTables(tables, patch_tables);
            cache.saveTables(RefDataFile::saveAllInOne(tables));
        };
        inBackground(work, [this](bool success) {
            if (success) return go(LoadStateType::load_from_cache, {.save_revision = true});
            // or every later start would end here again
            _load_fsm->cache().clear();
            go(LoadStateType::error);
        });
    }

    std::vector<std::string> _update_table_list;
    RefDataFile::Tables _patch_tables;
};

// The revisions are asked for first: when the server changes in between, they are too old for the tables, which
// costs a download at the next start, and never too new, which would hide a change.
struct LoadState_DownloadAllInOne : LoadState<LoadStateType::download_all_in_one> {
    void begin(const LoadOrder&) override {
        request("table_revision", [this](const std::string& table_revision) {
            request("all_in_one", [this, table_revision](const std::string& all_in_one) {
                // The revision itself isn't written here. save_revision does that after these
                // tables have been decoded and installed, so a broken download isn't recorded as
                // current.
                _load_fsm->cache().saveTables(all_in_one);
                _load_fsm->cache().saveTableRevisions(table_revision);
                go(LoadStateType::load_from_cache, {.save_revision = true});
            });
        });
    }
};

struct LoadState_LoadFromCache : LoadState<LoadStateType::load_from_cache> {
    void begin(const LoadOrder& order) override {
        // Carries the result from the job to the callback. Both hold it by shared pointer, so it
        // outlives whichever ends first.
        struct Decoded {
            // Tells a file that isn't there from one that can't be decoded; the two lead to
            // different states.
            bool missing = false;
            RefTables tables;
        };
        const auto decoded = std::make_shared<Decoded>();
        const auto work = [cache = _load_fsm->cache(), decoded] {
            const auto file = cache.tables();
            decoded->missing = !file;
            if (file) decoded->tables = RefDataFile::loadRefData(*file);
        };
        inBackground(work, [this, decoded, save_revision = order.save_revision](bool success) {
            // The package's revision equals the server's and nothing is kept, so the package's own
            // tables will do. After a download or a patch, a missing file is a failure instead and
            // falls through.
            if (decoded->missing && _load_fsm->local_is_package && !save_revision)
                return go(LoadStateType::load_from_inbuild);
            // The order of the operands keeps incomplete tables out of the store: they are
            // installed after the job has succeeded with a file. A failed installation counts like
            // a failed decoding.
            success = success && !decoded->missing &&
                      guarded("design tables", [&] { RefDataManager::InstallRefDatas(std::move(decoded->tables)); });
            // Freshly saved tables that fail end the load; downloading them again from here could
            // go round forever. Older kept tables that fail get one full download, which comes
            // back with save_revision set.
            if (save_revision)
                go(success ? LoadStateType::save_revision : LoadStateType::error);
            else
                go(success ? LoadStateType::done : LoadStateType::download_all_in_one);
        });
    }
};

struct LoadState_LoadFromInBuild : LoadState<LoadStateType::load_from_inbuild> {
    void begin(const LoadOrder&) override {
        auto file = engine::readPackageFile(LoadFSM::makeLocalPathInBuild("inbuild_refdata_all_in_one"));
        if (!file) throw FormatError("the package has no design tables");
        // Done directly in begin, without a job. The text is read here before it is moved into the
        // order below.
        RefDataManager::InstallRefDatas(RefDataFile::loadRefData(*file));
        // False when review mode led here although the device keeps tables; those then stay as
        // they are.
        if (_load_fsm->local_is_package)
            go(LoadStateType::save_inbuild, {.file = std::move(*file)});
        else
            go(LoadStateType::done);
    }
};

// The tables are in use already: a device that can't keep them reads the package again at the next start.
struct LoadState_SaveInBuild : LoadState<LoadStateType::save_inbuild> {
    void begin(const LoadOrder& order) override {
        guarded("keeping the package's design tables", [&] {
            // The tables go first. If writing them throws, no revision follows, and the next start
            // doesn't take them for complete.
            _load_fsm->cache().saveTables(order.file);
            _load_fsm->cache().saveRevision(_load_fsm->local_revision);
        });
        go(LoadStateType::done);
    }
};

// What can't be written is downloaded again at the next start.
struct LoadState_SaveRevision : LoadState<LoadStateType::save_revision> {
    void begin(const LoadOrder&) override {
        guarded("keeping the revision of the design tables", [&] {
            // Set on the way through a patch. After a full download it is null, as
            // download_all_in_one has stored the table revisions already.
            const JsonObject& tables = _load_fsm->remote_table_revision;
            if (tables) _load_fsm->cache().saveTableRevisions(tables.encode());
            // Last, so that an exception while writing the table revisions leaves the new revision
            // unwritten and the next start compares again.
            _load_fsm->cache().saveRevision(_load_fsm->remote_revision);
        });
        go(LoadStateType::done);
    }
};

struct LoadState_Done : LoadState<LoadStateType::done> {
    // An exception in here still turns the finished load into an error, by way of step.
    void begin(const LoadOrder&) override {
        RefDataManager::setRevision(_load_fsm->remote_revision, _load_fsm->remote_cs_revision);
        RefBlackListManager::Setup();
    }
};

// Inherits the empty begin, so the machine rests here.
struct LoadState_Error : LoadState<LoadStateType::error> {};

// ---- what all states share

void LoadStateBehaviour::setOwner(Ptr<HWModule::FSM::FiniteStateMachine<LoadOrder>> owner) {
    StateBehaviour::setOwner(owner);
    // The cast holds because these states are local to this file and LoadFSM::buildStates is what
    // registers them.
    _load_fsm = static_cast<LoadFSM*>(owner.get());
}

void LoadStateBehaviour::onEnter(Ptr<StateBehaviour>, Shared<LoadOrder> param) {
    _order = std::move(param);
    _entered = true;
}

void LoadStateBehaviour::update() {
    // The flag and the order are taken out before begin runs, so nothing of this entry is left for
    // a later one.
    if (!std::exchange(_entered, false)) return;
    const Shared<LoadOrder> order = std::exchange(_order, {});
    // The first state is entered without an order and gets the default one.
    step([&] { begin(order ? *order : LoadOrder()); });
}

void LoadStateBehaviour::step(const std::function<void()>& action) {
    // The single place where a failure becomes a change of state; begin and the callbacks all pass
    // through it.
    if (!guarded("loading the design tables, " + getName(), action)) go(LoadStateType::error);
}

template <class... Args>
auto LoadStateBehaviour::whileLoading(std::function<void(Args...)> action) {
    // Captures this next to a weak pointer, because the machine owns its states: this is valid
    // just as long as the load is.
    return [this, load = _load_fsm->weak_from_this(), action = std::move(action)](Args... args) {
        // The locked pointer keeps the load, and with it this state, alive until the action
        // returns, even if the owner lets go meanwhile. If the load is gone, the answer is
        // dropped.
        if (const auto still_there = load.lock()) step([&] { action(args...); });
    };
}

void LoadStateBehaviour::go(int state, LoadOrder order) {
    _load_fsm->changeState(state, makeShared<LoadOrder>(std::move(order)));
}

void LoadStateBehaviour::request(const std::string& name, std::function<void(const std::string& body)> then) {
    // Runs inside step, so the throw for a failed call, or one from then, leads to the error
    // state.
    const std::function<void(AsyncHttpCall_Native&)> answered = [name, then](AsyncHttpCall_Native& call) {
        if (!call.IsSuccess()) throw Error(name + ": " + call.error_message());
        then(call.ack_data());
    };
    AsyncHttpCall_Native::Start(_load_fsm->getServerUrl(), whileLoading(answered), {"name", name});
}

void LoadStateBehaviour::inBackground(std::function<void()> work, std::function<void(bool success)> then) {
    const std::function<void(AsyncJob_Bare&)> completed = [then](AsyncJob_Bare& job) { then(job.IsSuccess()); };
    AsyncJob_Bare::StartJob(
        [work](AsyncJob_Bare& job) {
            work();
            // Reached when work returns normally; an exception skips it.
            job.is_success = true;
        },
        whileLoading(completed));
}

}  // namespace

// ---- the machine

LoadFSM::LoadFSM(std::string server_url)
    : _server_url(std::move(server_url)), _cache(RefDataManager::cache_path, _server_url) {}

Shared<LoadFSM> LoadFSM::create(std::string server_url) {
    // The object must belong to a shared pointer before a state sends a request, since
    // whileLoading takes weak_from_this.
    auto loader = makeShared<LoadFSM>(std::move(server_url));
    loader->init();
    loader->buildStates();
    return loader;
}

void LoadFSM::buildStates() {
    registerState(std::make_unique<LoadState_ReadLocalRevision>());
    registerState(std::make_unique<LoadState_LoadFromInBuildRevision>());
    registerState(std::make_unique<LoadState_ReadRemoteRevision>());
    registerState(std::make_unique<LoadState_CheckTableRevision>());
    registerState(std::make_unique<LoadState_PartialDownloadTables>());
    registerState(std::make_unique<LoadState_DownloadAllInOne>());
    registerState(std::make_unique<LoadState_LoadFromCache>());
    registerState(std::make_unique<LoadState_LoadFromInBuild>());
    registerState(std::make_unique<LoadState_SaveInBuild>());
    registerState(std::make_unique<LoadState_SaveRevision>());
    registerState(std::make_unique<LoadState_Done>());
    registerState(std::make_unique<LoadState_Error>());
}

void LoadFSM::start(int start_state) {
    FiniteStateMachine::start();
    // The caller chooses the entry; read_local_revision is the one that leads through the whole
    // comparison. A later entry finds the revisions at -1 unless they were set before.
    changeState(start_state);
}

bool LoadFSM::isDone() const {
    const auto state = getCurrentState();
    // Both ends count, so an owner that waits for this must ask isSuccess for the outcome. Without
    // a current state the answer is false.
    return state && (state->getType() == LoadStateType::done || state->getType() == LoadStateType::error);
}

bool LoadFSM::isSuccess() const {
    const auto state = getCurrentState();
    return state && state->getType() == LoadStateType::done;
}

std::string LoadFSM::makeLocalPathInBuild(const std::string& file_name) {
    return RefDataManager::inbuild_path + "/" + file_name;
}

}  // namespace tarnhold
