using Vantor.App;
using Vantor.League;

namespace Vantor.Tutorial;

public sealed class LeagueTutorialScripts : TutorialScript
{
    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
    [
        new OptionalTutorial(TutorialStageType.League01, CharacterType.GRACE, "league")
        {
            OpenPlace = static async () =>
            {
                RuntimeLeagueData.Local.showedLeaguePresentation = true;
                await PageRoute.Open(LeaguePages.League);
                LeagueMenuController.Current?.SetMenu(LeagueMenu.ITEMS_MENU, reload: false);
            },
            IsHere = static () => Pages.currentPage == LeaguePages.League && !Pages.HasPopupOpen
                && LeagueMenuController.Current is { currentMenu: LeagueMenu.ITEMS_MENU },
            Target = new InventoryTarget
            {
                forceOpenInventory = true,
                filter = static item => World.Current.Scenes.Find<ItemsMenuView>()?.CanSelect(item) == true,
            },
            ArrowTarget = new LocalTarget { find = static () => World.Current.Scenes.Find<ItemsMenuView>()?.GetSlotByIndex(0).Object },
            IsDone = static () => World.Current.Scenes.Find<ItemsMenuView>()?.HasChanged() == true,
        }.Create(),
    ];
}
