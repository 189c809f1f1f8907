namespace Vantor;

/// <summary>The auction with which the player goes on.</summary>
public sealed class MapWayOn : IWayOn
{
    static BaseGameplayPin? Pin => Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.GetLastProgressionPinOnMap().OrNone();

    public TargetObjectSettingsData[]? Find() => Containers.Get<RuntimePagesScriptable>().Data is { currentPage: MapPages.Map, HasPopupOpen: false } && Pin is { } pin
        ? [Glove.On(new LocalTarget { target = pin.pinReferences.Object })] : null;
}
