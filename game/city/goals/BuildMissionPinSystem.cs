namespace Vantor;

/// <summary>Shows the character of the player's current mission at a free lot, if this mission asks for a new building.</summary>
public sealed class BuildMissionPinSystem : Component
{
    const float PinHeight = 3.2f, OffsetAboveBadge = 34, PortraitSize = 60;

    readonly Listeners listeners = new();
    MissionNotificationComponent mission = null!;
    SceneObject? sign;
    string lotId = "";

    protected override void OnCreated()
    {
        mission = new SceneObject("where to build", Object).Add<MissionNotificationComponent>(mission =>
        {
            mission.building = MissionNotificationLocation.BUILDING_MENU;
            mission.build = BuildPin;
        });
    }

    protected override void OnStarted() => StartRoutine(ShowWhenCityLoads());

    protected override void OnDestroyed() => listeners.RemoveAll();

    IEnumerator ShowWhenCityLoads()
    {
        yield return new WaitUntil(static () => GameData.City.isCityLoaded);
        MoveToFreeLot();
        listeners.Add<TriggerChangePage>(_ => MoveToFreeLot()).Add<OnPlayerMissionChange>(_ => MoveToFreeLot());
    }

    void BuildPin(MissionNotificationComponent mission)
    {
        sign = FloatingSignCanvas.AddSign(mission.Object, PinHeight);
        var (pin, portrait) = CityPinFactory.AddPortraitPin(sign, () => HelperCity.GoToLot(lotId, moveCamera: true), PortraitSize);
        pin.Rect!.AnchoredPosition = new(0, OffsetAboveBadge);
        mission.centerNotificationIcon = portrait;
        mission.centerNotification = pin.AddScaleAndFadeTransition();
    }

    /// <summary>
    /// Moves the character to another free lot if its lot has been used, or if the player has got an empty one. If no lot is free, the character isn't shown.
    /// </summary>
    void MoveToFreeLot()
    {
        ShowOrHideForCurrentMission();
        var isCharacterShown = mission.activeNotification;
        if (!isCharacterShown)
            return;

        // an empty lot of the player is better than one that must be bought first
        var city = GameData.PlayerCity;
        var canUseOwnLot = !city.HasLotSaveData(lotId) && city.GetFreeLotView() is not null;
        var needsOtherLot = lotId.Length == 0 || city.CheckLotIsInUse(lotId) || canUseOwnLot;
        if (needsOtherLot)
            lotId = HelperCity.GetAnyLotId();

        // without an empty lot, and without one to buy, the character is hidden again
        var lot = GameData.City.GetLotView(lotId);
        SetCharacterVisible(lot is not null);
        if (lot is not null)
            mission.Object.Position = lot.Object.Position;
        FloatingSignCanvas.RequestPositionUpdate(sign!);
    }

    /// <summary>Shows the character if the player's mission asks for a new building, and otherwise hides it.</summary>
    void ShowOrHideForCurrentMission() => mission.CheckActiveNotification();

    /// <summary>Shows the character, or hides it: moves it to the side of its sign, where this sign has no place for a character.</summary>
    void SetCharacterVisible(bool isVisible) => mission.SetSideNotification(isAtSide: !isVisible);
}
