namespace Vantor;

/// <summary>Shows the mission's character at a free lot when the mission asks for a new building.</summary>
public sealed class BuildMissionMark : Component
{
    const float Height = 3.2f, AboveItsDisc = 34, FaceSize = 60;

    readonly Listeners listeners = new();
    MissionNotificationComponent mission = null!;
    SceneObject? sign;
    string lotId = "";

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    protected override void OnCreated()
    {
        mission = new SceneObject("where to build", Object).Add<MissionNotificationComponent>(one =>
        {
            one.building = MissionNotificationLocation.BUILDING_MENU;
            one.build = Build;
        });
    }

    protected override void OnStarted() => StartRoutine(Begin());

    protected override void OnDestroyed() => listeners.RemoveAll();

    IEnumerator Begin()
    {
        yield return new WaitUntil(static () => City.isCityLoaded);
        StandAtLot();
        listeners.Add<TriggerChangePage>(_ => StandAtLot()).Add<OnPlayerMissionChange>(_ => StandAtLot());
    }

    void Build(MissionNotificationComponent mission)
    {
        sign = CitySigns.Hang(mission.Object, Height);
        (var pin, mission.centerNotificationIcon) = CityPins.BuildPerson(sign, () => HelperCity.GoToLot(lotId, moveCamera: true), FaceSize);
        pin.Rect!.AnchoredPosition = new(0, AboveItsDisc);
        mission.centerNotification = pin.Appearing();
    }

    /// <summary>Moves the character to another free lot if its lot has been used. If no lot is free, the character isn't shown.</summary>
    void StandAtLot()
    {
        if (!mission.CheckActiveNotification())
            return;
        if (lotId.Length == 0 || Containers.Get<RuntimePlayerCityScriptable>().Data.CheckLotIsInUse(lotId))
            lotId = HelperCity.GetAnyLotId();
        var lot = City.GetLotView(lotId);
        mission.SetSideNotification(lot is null);
        if (lot is not null)
            mission.Object.Position = lot.Object.Position;
        CitySigns.Renew(sign!);
    }
}
