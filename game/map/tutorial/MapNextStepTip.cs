namespace Vantor;

/// <summary>Tip on the map that points at the player's latest pin on the main trail.</summary>
public sealed class MapNextStepTip : INextStepTip
{
    static BaseGameplayPin? Pin => DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.GetLastProgressionPinOnMap().NullIfDestroyed();

    public TargetObjectSettingsData[]? FindNextStepTargets() =>
        DataContainers.Get<RuntimePagesScriptable>().Data is { currentPage: MapPageNames.Map, HasPopupOpen: false } && Pin is { } pin
            ? [PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = pin.pinReferences.Object })] : null;
}
