using Vantor.App;
using Vantor.League;

namespace Vantor.Tutorial;

public sealed class LeagueScripts : TutorialScript
{
    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
    [
        new DoorStage(TutorialStageType.League01, CharacterType.GRACE, "league")
        {
            Door = static async () =>
            {
                RuntimeLeagueData.Local.showedLeaguePresentation = true;
                await PageWay.Open(LeaguePages.League);
                LeagueMenuController.Current?.SetMenu(LeagueMenu.ITEMS_MENU, reload: false);
            },
            IsHere = static () => Pages.currentPage == LeaguePages.League && !Pages.HasPopupOpen && LeagueMenuController.Current is { currentMenu: LeagueMenu.ITEMS_MENU },
            At = new InventoryTarget { forceOpenInventory = true, fits = static item => World.Current.Scenes.Find<ItemsMenuView>()?.Takes(item) == true },
            Onto = new LocalTarget { find = static () => World.Current.Scenes.Find<ItemsMenuView>()?.GetSlotByIndex(0).Object },
            Deed = static () => World.Current.Scenes.Find<ItemsMenuView>()?.HasChanged() == true,
        }.Create(),
    ];
}
