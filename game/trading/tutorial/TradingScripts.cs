using Vantor.App;
using Vantor.FleaMarket;

namespace Vantor.Tutorial;

public sealed class TradingScripts : TutorialScript
{
    static readonly string market = Interiors.NameOf(BuildingType.FLEAMARKET);

    static FleaMarketBuildingMenu? Lane => World.Current.Scenes.Find<FleaMarketBuildingMenu>();

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
    [
        new DoorStage(TutorialStageType.FleaMarket, CharacterType.EDGAR, "flea_market")
        {
            Door = static async () =>
            {
                await PageWay.Open(market);
                Lane!.SetSelectedFleaMarket(Containers.Get<RuntimeFleaMarketScriptable>().Data.GetOpenSlots()[0]);
            },
            IsHere = static () => Pages.currentPage == market && !Pages.HasPopupOpen && Lane is { State: FleaMarketBuildingMenu.FleaMarketState.SLOTS },
            WhoSpeaks = static () => Lane!.slotView.characterType,
            At = new InventoryTarget { forceOpenInventory = true, cheapest = true, fits = static item => item.itemConfig?.Data is { } kind && kind.IsTradable() && !kind.HasCollection() },
            Onto = new LocalTarget { find = static () => Lane?.slotView.itemOfferInput.slotDropItem.Object },
            Deed = static () => Lane?.slotView.fleaMarketOffersInputController.bargainOffers.Count > 0,
        }.Create(),
    ];
}
