using Vantor.App;
using Vantor.FleaMarket;

namespace Vantor.Tutorial;

/// <summary>The flea market's tutorial, in which the player makes a first offer at a stall.</summary>
public sealed class FleaMarketTutorialScript : TutorialScript
{
    static readonly string market = BuildingInteriors.GetPageName(BuildingType.FLEAMARKET);

    /// <summary>Points to an item that is a fair price for the owner's goods. If there is none, the tutorial points to the requested currency.</summary>
    readonly InventoryTarget fairItem = new() { forceOpenInventory = true, chooseCheapest = true, isOptional = true, filter = static item =>
        item.itemConfig?.Data is { } kind && kind.IsTradable() && !kind.HasCollection() && Menu?.slotView.IsFairPrice(item) == true };

    static FleaMarketBuildingMenu? Menu => World.Current.Scenes.Find<FleaMarketBuildingMenu>();

    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;

    static SceneObject? RequestedInput => Menu is { slotView: var stall } ? stall.inputBackgrounds[stall.fleaMarketSlotData.request].Object : null;

    public override IEnumerable<TutorialStage> Stages =>
    [
        new OptionalTutorial(TutorialStageType.FleaMarket, CharacterType.EDGAR, "flea_market")
        {
            OpenPlace = static async () =>
            {
                await PageRoute.Open(market);
                Menu!.SetSelectedFleaMarket(DataContainers.Get<RuntimeFleaMarketScriptable>().Data.GetOpenSlots()[0]);
            },
            IsHere = static () => Pages.currentPage == market && !Pages.HasPopupOpen && Menu is { State: FleaMarketBuildingMenu.FleaMarketState.SLOTS },
            GetSpeaker = static () => Menu!.slotView.characterType,
            Target = fairItem,
            BalloonTarget = new LocalTarget { find = () => fairItem.GetTarget() ?? RequestedInput },
            ArrowTarget = new LocalTarget { find = () => fairItem.GetTarget() is null ? RequestedInput : Menu?.slotView.itemOfferInput.slotDropItem.Object },
            IsDone = static () => Menu?.slotView.fleaMarketOffersInputController.bargainOffers.Count > 0,
        }.Create(),
    ];
}
