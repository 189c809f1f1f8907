namespace Vantor;

/// <summary>Whoever asks for a new building stands at the lot where it can be built.</summary>
public sealed class BuildMissionMark : Component
{
    const float Height = 3.2f, AboveItsDisc = 34, FaceSize = 60;

    readonly Listeners listeners = new();
    MissionNotificationComponent mission = null!;
    SceneObject? sign;
    string lotId = "";
    bool isStale = true;

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    protected override void OnCreated()
    {
        mission = new SceneObject("where to build", Object).Add<MissionNotificationComponent>(one =>
        {
            one.building = MissionNotificationLocation.BUILDING_MENU;
            one.build = Build;
        });
        listeners.Add<TriggerChangePage>(_ => isStale = true).Add<OnPlayerMissionChange>(_ => isStale = true);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStep()
    {
        if (isStale && City.isCityLoaded)
            StandAtLot();
    }

    void Build(MissionNotificationComponent mission)
    {
        sign = CitySigns.Hang(mission.Object, Height);
        (var pin, mission.centerNotificationIcon) = CityPins.BuildPerson(sign, () => HelperCity.GoToLot(lotId, moveCamera: true), FaceSize);
        pin.Rect!.AnchoredPosition = new(0, AboveItsDisc);
        mission.centerNotification = pin.Appearing();
    }

    /// <summary>The last one may be in use by now; without any, nobody stands there.</summary>
    void StandAtLot()
    {
        isStale = false;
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
