namespace Vantor;

/// <summary>Tip on the map that points at the player's latest pin on the main trail.</summary>
public sealed class MapNextStepTip : INextStepTip
{
    static BaseGameplayPin? Pin => GameData.MapPins.GetLastProgressionPinOnMap().NullIfDestroyed();

    public TargetObjectSettingsData[]? FindNextStepTargets() =>
        GameData.Pages is { currentPage: MapPageNames.Map, HasPopupOpen: false } && Pin is { } pin
            ? [PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = pin.pinReferences.Object })] : null;
}
