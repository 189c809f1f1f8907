using Vantor.App;
using Vantor.FleaMarket;

namespace Vantor.Tutorial;

/// <summary>The flea market's tutorial, in which the player makes a first offer at a stall.</summary>
public sealed class FleaMarketTutorialScript : TutorialScript
{
    static readonly string marketPage = BuildingPageRegistry.GetPageName(BuildingType.FLEAMARKET);

    /// <summary>
    /// An item that the player could trade for the goods at the stall, because both are worth about the same. The tutorial points to this item if the player
    /// has one.
    /// </summary>
    readonly InventoryTarget fairItemTarget = new()
    {
        forceOpenInventory = true, chooseCheapest = true, isOptional = true,
        itemFilter = static item =>
            item.itemConfig?.Data is { } kind && kind.IsTradable() && !kind.HasCollection() && Menu?.slotView.IsFairPrice(item) == true,
    };

    static FleaMarketBuildingMenu? Menu => World.Current.Scenes.Find<FleaMarketBuildingMenu>();

    static SceneObject? RequestedInput => Menu is { slotView: var stall } ? stall.inputBackgrounds[stall.fleaMarketSlotData.request].Object : null;

    public override IEnumerable<TutorialStage> TutorialStages =>
    [
        new OptionalTutorial(TutorialStageType.FleaMarket, CharacterType.EDGAR, "flea_market")
        {
            OpenPage = static async () =>
            {
                await PageRoute.OpenPageAndWaitUntilLoaded(marketPage);
                Menu!.SetSelectedFleaMarket(GameData.Get<RuntimeFleaMarketScriptable>().Data.GetOpenSlots()[0]);
            },
            IsPlayerOnTutorialPage = static () => GameData.Pages.currentPage == marketPage && !GameData.Pages.HasPopupOpen
                && Menu is { State: FleaMarketBuildingMenu.FleaMarketState.SLOTS },
            GetSpeaker = static () => Menu!.slotView.characterType,
            PointingTarget = fairItemTarget,
            ObjectBesideBalloon = new LocalTarget { findTarget = () => fairItemTarget.GetTarget() ?? RequestedInput },
            ArrowTarget = new LocalTarget { findTarget = () => fairItemTarget.GetTarget() is null ? RequestedInput
                : Menu?.slotView.itemOfferInput.slotDropItem.Object },
            IsDone = static () => Menu?.slotView.fleaMarketOffersInputController.bargainOffers.Count > 0,
        }.CreateStage(),
    ];
}
