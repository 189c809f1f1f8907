using Vantor.App;
using Vantor.League;

namespace Vantor.Tutorial;

public sealed class LeagueTutorialScripts : TutorialScript
{
    public override IEnumerable<TutorialStage> TutorialStages =>
    [
        new OptionalTutorial(TutorialStageType.League01, CharacterType.GRACE, "league")
        {
            OpenPage = OpenItemsPage,
            IsPlayerOnTutorialPage = IsItemsPageOpen,
            PointingTarget = new InventoryTarget
            {
                forceOpenInventory = true,
                itemFilter = static item => ItemsPage?.CanSelectItem(item) == true,
            },
            ArrowTarget = new LocalTarget { findTarget = static () => ItemsPage?.GetSlotByIndex(0).Object },
            IsDone = static () => ItemsPage?.HasUnsavedChanges() == true,
        }.CreateStage(),
    ];

    static ItemsMenuView? ItemsPage => World.Current.Scenes.Find<ItemsMenuView>();

    static async Task OpenItemsPage()
    {
        RuntimeLeagueData.DeviceData.showedLeaguePresentation = true;
        await PageRoute.OpenPageAndWaitUntilLoaded(LeaguePageNames.MainPage);
        LeagueMenuController.CurrentPage?.SetMenu(LeagueMenu.ITEMS_MENU, reload: false);
    }

    static bool IsItemsPageOpen()
    {
        var isLeagueOpen = GameData.Pages.currentPage == LeaguePageNames.MainPage && !GameData.Pages.HasPopupOpen;
        return isLeagueOpen && LeagueMenuController.CurrentPage?.currentMenu == LeagueMenu.ITEMS_MENU;
    }
}
