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
        itemFilter = IsFairItem,
    };

    static FleaMarketBuildingMenu? Menu => World.Current.Scenes.Find<FleaMarketBuildingMenu>();

    /// <summary>The input for what the seller asks for. The tutorial points to it if the player has no fitting item.</summary>
    static SceneObject? RequestedInput
    {
        get
        {
            var stall = Menu?.slotView;
            return stall?.inputBackgrounds[stall.fleaMarketSlotData.request].Object;
        }
    }

    static bool IsFairItem(RuntimeItemData item)
    {
        var itemSettings = item.itemConfig?.Data;
        if (itemSettings is null || !itemSettings.IsTradable() || itemSettings.HasCollection())
            return false;
        return Menu?.slotView.IsFairPrice(item) == true;
    }

    public override IEnumerable<TutorialStage> TutorialStages =>
    [
        new OptionalTutorial(TutorialStageType.FleaMarket, CharacterType.EDGAR, "flea_market")
        {
            OpenPage = OpenFirstStall,
            IsPlayerOnTutorialPage = static () => GameData.Pages.currentPage == marketPage && !GameData.Pages.HasPopupOpen
                && Menu is { State: FleaMarketBuildingMenu.FleaMarketState.SLOTS },
            GetSpeaker = static () => Menu!.slotView.characterType,
            PointingTarget = fairItemTarget,
            ObjectBesideBalloon = new LocalTarget { findTarget = () => fairItemTarget.GetTarget() ?? RequestedInput },
            ArrowTarget = new LocalTarget { findTarget = FindOfferInput },
            IsDone = static () => Menu?.slotView.fleaMarketOffersInputController.bargainOffers.Count > 0,
        }.CreateStage(),
    ];

    static async Task OpenFirstStall()
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(marketPage);
        Menu!.SetSelectedFleaMarket(GameData.FleaMarket.GetOpenSlots()[0]);
    }

    /// <summary>Returns the slot for the item that the tutorial suggests.
    /// If the player has no fitting item, returns the input for what the seller asks for.</summary>
    SceneObject? FindOfferInput()
    {
        var hasFairItem = fairItemTarget.GetTarget() is not null;
        return hasFairItem ? Menu?.slotView.itemOfferInput.slotDropItem.Object : RequestedInput;
    }
}
