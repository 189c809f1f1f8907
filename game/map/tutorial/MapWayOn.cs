namespace Vantor;

/// <summary>Points at the player's current progression pin as the next step.</summary>
public sealed class MapWayOn : IWayOn
{
    static BaseGameplayPin? Pin => Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.GetLastProgressionPinOnMap().OrNone();

    public TargetObjectSettingsData[]? Find() => Containers.Get<RuntimePagesScriptable>().Data is { currentPage: MapPages.Map, HasPopupOpen: false } && Pin is { } pin
        ? [Glove.On(new LocalTarget { target = pin.pinReferences.Object })] : null;
}
