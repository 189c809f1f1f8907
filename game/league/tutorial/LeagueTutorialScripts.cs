using Vantor.App;
using Vantor.League;

namespace Vantor.Tutorial;

public sealed class LeagueTutorialScripts : TutorialScript
{
    public override IEnumerable<TutorialStage> TutorialStages =>
    [
        new OptionalTutorial(TutorialStageType.League01, CharacterType.GRACE, "league")
        {
            OpenPage = static async () =>
            {
                RuntimeLeagueData.DeviceData.showedLeaguePresentation = true;
                await PageRoute.OpenPageAndWaitUntilLoaded(LeaguePageNames.MainPage);
                LeagueMenuController.CurrentPage?.SetMenu(LeagueMenu.ITEMS_MENU, reload: false);
            },
            IsPlayerOnTutorialPage = static () => GameData.Pages.currentPage == LeaguePageNames.MainPage && !GameData.Pages.HasPopupOpen
                && LeagueMenuController.CurrentPage is { currentMenu: LeagueMenu.ITEMS_MENU },
            PointingTarget = new InventoryTarget
            {
                forceOpenInventory = true,
                itemFilter = static item => World.Current.Scenes.Find<ItemsMenuView>()?.CanSelectItem(item) == true,
            },
            ArrowTarget = new LocalTarget { findTarget = static () => World.Current.Scenes.Find<ItemsMenuView>()?.GetSlotByIndex(0).Object },
            IsDone = static () => World.Current.Scenes.Find<ItemsMenuView>()?.HasUnsavedChanges() == true,
        }.CreateStage(),
    ];
}
