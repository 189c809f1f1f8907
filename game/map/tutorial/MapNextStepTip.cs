namespace Vantor;

/// <summary>Points at the player's current progression pin as the next step.</summary>
public sealed class MapNextStepTip : INextStepTip
{
    static BaseGameplayPin? Pin => DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.GetLastProgressionPinOnMap().OrNull();

    public TargetObjectSettingsData[]? Find() =>
        DataContainers.Get<RuntimePagesScriptable>().Data is { currentPage: MapPages.Map, HasPopupOpen: false } && Pin is { } pin
            ? [GloveFactory.PointAt(new LocalTarget { target = pin.pinReferences.Object })] : null;
}
