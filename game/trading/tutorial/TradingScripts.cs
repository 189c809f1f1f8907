namespace Vantor.Tutorial;

public sealed class TradingScripts : TutorialScript
{
    static readonly string market = Interiors.NameOf(BuildingType.FLEAMARKET);

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
    [
        DoorStage.Create(TutorialStageType.FleaMarket, static () => Pages.currentPage == market && !Pages.HasPopupOpen,
            new InventoryTarget { forceOpenInventory = true, fits = static item => item.itemConfig?.Data is { } kind && kind.IsTradable() && !kind.HasCollection() }, CharacterType.EDGAR, "flea_market"),
    ];
}
