using Vantor.App;
using Vantor.FleaMarket;

namespace Vantor.Tutorial;

/// <summary>The flea market's tutorial, in which the player makes his first offer at a stall.</summary>
public sealed class TradingScripts : TutorialScript
{
    static readonly string market = Interiors.NameOf(BuildingType.FLEAMARKET);

    /// <summary>An item that is a fair price for the owner's offer. If there is none, the tutorial points to the requested currency.</summary>
    readonly InventoryTarget gift = new() { forceOpenInventory = true, cheapest = true, mayLack = true, fits = static item => item.itemConfig?.Data is { } kind && kind.IsTradable() && !kind.HasCollection() && Lane?.slotView.IsFair(item) == true };

    static FleaMarketBuildingMenu? Lane => World.Current.Scenes.Find<FleaMarketBuildingMenu>();

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    static SceneObject? Wish => Lane is { slotView: var stall } ? stall.inputGrounds[stall.fleaMarketSlotData.request].Object : null;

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
            At = gift,
            SpeaksAt = new LocalTarget { find = () => gift.GetTarget() ?? Wish },
            Onto = new LocalTarget { find = () => gift.GetTarget() is null ? Wish : Lane?.slotView.itemOfferInput.slotDropItem.Object },
            Deed = static () => Lane?.slotView.fleaMarketOffersInputController.bargainOffers.Count > 0,
        }.Create(),
    ];
}
