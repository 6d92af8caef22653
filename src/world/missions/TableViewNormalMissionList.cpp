#include "world/missions/TableViewNormalMissionList.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/statics/Statics.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/interface/Image.h"
#include "engine/interface/ScrollView.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "sound/SoundManager.h"
#include "storage/Stored.h"
#include "world/missions/MissionEventManager.h"
#include "world/missions/PopupNormalMissionList.h"
#include "world/missions/TableViewNormalMissionListCell.h"

COMPONENT(TableViewNormalMissionList);

// The player has seen the mission, or any of its group.
static PlayerValue<bool, std::string> SeenOf(const ServerStatics::Mission& mission) {
    static constexpr PlayerValue<bool> IS_SEEN{"show_mission_{0}", EOnce::THE_DEVICES};
    static constexpr PlayerValue<bool> IS_GROUP_SEEN{"show_group_mission_{0}", EOnce::THE_DEVICES};
    return ExtensionMethod::IsNullOrEmpty(mission.group_id) ? IS_SEEN.Of(mission.id)
                                                            : IS_GROUP_SEEN.Of(mission.group_id);
}

static bool HasChest(const ServerStatics::Mission& mission) {
    return !ExtensionMethod::IsNullOrEmpty(mission.item_ids);
}

static Until HaveArrived(std::vector<Tween> moves) {
    return Until([moves] { return std::ranges::none_of(moves, [](const Tween& move) { return bool(move); }); });
}

// What is listed

void TableViewNormalMissionList::Reset(int inAreaId, PopupNormalMissionList& parent, bool inTutorial) {
    _parent = &parent;
    _isTutorial = inTutorial;
    SortMissions(inAreaId);
    OfferAdvertisement();
    AdjustScrollContentSize(_missionList.size() + _clearMissionList.size() + _localMissionList.size());
    StartRoutine(UpdateCells());
}

void TableViewNormalMissionList::SortMissions(int area) {
    MissionEventManager& missions = MissionEventManager::Instance();
    for (const std::string& id : missions.PrevCompleteMissionIds())
        _clearMissionList.push_back(Statics::Instance().mission.Get(id));
    for (const auto& mission : missions.GetMissionList(area, Mission::NORMAL)) {
        const bool isNew = FollowsClearedMission(*mission) || !SeenOf(*mission).Get();
        (isNew ? _aliveMissionList : _missionList).push_back(mission);
    }
}

// One of its own group doesn't count: that loses its row here, and becomes a check mark in the group's.
bool TableViewNormalMissionList::FollowsClearedMission(const Mission& mission) {
    for (auto cleared = _clearMissionList.begin(); cleared != _clearMissionList.end();) {
        if (std::ranges::count(mission.PrevMissionIds, (*cleared)->id) == 0) {
            ++cleared;
            continue;
        }
        if (mission.group_id == "null" || mission.group_id != (*cleared)->group_id) return true;
        _checkedGroupType.push_back(mission.group_id);
        cleared = _clearMissionList.erase(cleared);
    }
    return false;
}

void TableViewNormalMissionList::OfferAdvertisement() {
    constexpr auto PLACEMENT = ADsWrapper::AdsType::Mission;
    ADsWrapper& adverts = ADsWrapper::Instance();
    adverts.EnqueueLog_Quorbix(PLACEMENT, ADsWrapper::QuorbixLogType::Exposure);
    if (_isTutorial || !adverts.IsAvailable(PLACEMENT, false)) return;
    _localMissionList.push_back(Mission::CreateAdvertiseMission());
    adverts.EnqueueLog_Quorbix(PLACEMENT, ADsWrapper::QuorbixLogType::Show);
}

std::optional<std::string> TableViewNormalMissionList::GetSampleSubType() const {
    const Mission::List& open = _missionList.empty() ? _aliveMissionList : _missionList;
    return open.empty() ? std::nullopt : std::optional(open.back()->sub_type);
}

// Catching up

Routine TableViewNormalMissionList::UpdateCells() {
    _parent->SetAnimationDelay(true);
    size_t slot = 0;
    for (const auto& mission : _clearMissionList) _clearCells.push_back(CreateCell(slot++, mission, true));
    for (const auto& mission : _missionList) _missionCells.push_back(CreateCell(slot++, mission, false));
    for (const auto& mission : _localMissionList) _localCells.push_back(CreateCell(slot++, mission, false));
    if (std::ranges::any_of(_missionCells, [](auto& cell) { return HasChest(cell->mission()) && cell->IsGroupDone(); }))
        _parent->OnMissionClearShowGift(true);

    while (!_animating) {
        _content->SetAnchoredPosition({});
        co_await NextFrame();
    }
    co_await Co_CheckGroups();
    co_await Co_RemoveCleared();
    StartRoutine(_parent->Co_ProgressBarMove());

    if (const size_t rows = std::max(_clearMissionList.size(), _aliveMissionList.size()); rows > 0) {
        const double seconds = double(rows) * SHIFT_TIME_A_ROW;
        co_await Co_MoveTo(_missionCells, 0, seconds);
        co_await Co_MoveTo(_localCells, _missionCells.size() + _aliveMissionList.size(), seconds);
        AdjustScrollContentSize(_missionList.size() + _aliveMissionList.size() + _localMissionList.size());
    }
    if (!_aliveMissionList.empty()) co_await Co_BringInNew();

    _parent->SetAnimationDelay(false);
    if (_aliveMissionList.empty() && _missionList.empty()) _parent->SetCommingSoon(0);
    MessageBroker::Publish(PopupNormalMissionList::MessageInteraction{true});
}

Routine TableViewNormalMissionList::Co_CheckGroups() {
    std::vector<RoutineHandle> checks;
    for (const auto& cell : _missionCells) {
        if (!cell->IsGroupCheckAnimationTarget()) continue;
        checks.push_back(StartRoutine(cell->Co_StartGroupCheckAnimation()));
        if (cell->IsGroupDone()) _clearCells.push_back(cell);
    }
    for (const RoutineHandle& check : checks) co_await check;
}

Routine TableViewNormalMissionList::Co_RemoveCleared() {
    for (const auto& cell : _clearCells) co_await cell->Co_StartCheckAnimation();
    std::vector<Tween> slides;
    for (const auto& cell : _clearCells) {
        SoundManager::Instance().PlaySFX("UI_Mission_Clear");
        RectTransform& row = cell->rectTransfrom();
        const Vector2 outside(-OUT_OF_VIEW, row.AnchoredPosition().y);
        slides.push_back(Tween::MoveAnchored(row, outside, SLIDE_TIME).Ease(EEase::IN_BACK));
        co_await Seconds(NEXT_ROW);
    }
    co_await HaveArrived(slides);
}

Routine TableViewNormalMissionList::Co_MoveTo(Cells cells, size_t firstSlot, double seconds) {
    std::vector<Tween> shifts;
    for (const auto& cell : cells) {
        RectTransform& row = cell->rectTransfrom();
        const Vector2 place(row.AnchoredPosition().x, GetCellPosY(firstSlot++));
        shifts.push_back(Tween::MoveAnchored(row, place, seconds).Ease(EEase::OUT_BACK));
        co_await Seconds(NEXT_ROW);
    }
    co_await HaveArrived(shifts);
}

Routine TableViewNormalMissionList::Co_BringInNew() {
    SoundManager::Instance().PlaySFX("UI_New_Mission");
    if (std::ranges::any_of(_aliveMissionList, [](auto& mission) { return HasChest(*mission); }))
        _parent->OnMissionClearShowGift(false);
    std::vector<Tween> slides;
    size_t slot = _missionCells.size();
    for (const auto& mission : _aliveMissionList) {
        SeenOf(*mission).Set(true);
        RectTransform& row = CreateCell(slot++, mission, false)->rectTransfrom();
        const Vector2 place = row.AnchoredPosition();
        row.SetAnchoredPosition({OUT_OF_VIEW, place.y});
        slides.push_back(Tween::MoveAnchored(row, place, SLIDE_TIME).Ease(EEase::OUT_BACK));
        co_await Seconds(NEXT_ROW);
    }
    co_await HaveArrived(slides);
}

// Layout

float TableViewNormalMissionList::GetCellPosY(size_t inIndex) const {
    const float height = _tempcell->height();
    return -(_topBorder + float(inIndex) * (height + _spaceY) + height / 2);
}

Ref<TableViewNormalMissionListCell> TableViewNormalMissionList::CreateCell(size_t inIndex,
                                                                           std::shared_ptr<Mission> inData,
                                                                           bool isClearedMission) {
    const auto copy = GameObject::Clone(*_tempcell->gameObject, _content->transform);
    copy->SetActive(true);
    const auto cell = copy->GetComponent<TableViewNormalMissionListCell>();
    cell->Reset(inData, *_parent);
    cell->SetCheckBox(std::ranges::count(_checkedGroupType, inData->group_id) > 0);
    if (isClearedMission) cell->DisableAllButtons();
    else if (_isTutorial) cell->SetTutorialArrow();
    cell->rectTransfrom().SetAnchoredPosition({0, GetCellPosY(inIndex)});
    return cell;
}

void TableViewNormalMissionList::AdjustScrollContentSize(size_t inCellCount) {
    if (inCellCount == 0) return;
    const float rows = float(inCellCount) * (_tempcell->height() + _spaceY) - _spaceY;
    _content->SetSize({_content->Size().x, _topBorder + rows + _bottomBorder});
}

void TableViewNormalMissionList::FixScroll() {
    GetComponent<ScrollView>()->movement = ScrollView::EMovement::CLAMPED;
    _content->SetAnchoredPosition({});
}

void TableViewNormalMissionList::UnfixScroll() {
    GetComponent<ScrollView>()->movement = ScrollView::EMovement::ELASTIC;
    _content->SetAnchoredPosition({});
}

void TableViewNormalMissionList::Update() {
    const float above = _content->AnchoredPosition().y;
    const float below = _content->Size().y - GetComponent<RectTransform>()->Size().y - above;
    if (_frontGradation) _frontGradation->SetAlpha(Clamp01(above / FADE_LENGTH));
    if (_backGradation) _backGradation->SetAlpha(Clamp01(below / FADE_LENGTH));
}

void TableViewNormalMissionList::Describe(Fields& field) {
    FIELDS(field, _content, _tempcell, _topBorder, _bottomBorder, _spaceY, _frontGradation, _backGradation);
}
