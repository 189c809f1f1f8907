using Vantor.League;

namespace Vantor.Tutorial;

public sealed class LeagueScripts : TutorialScript
{
    public override IEnumerable<TutorialStage> Stages =>
    [
        new DoorStage(TutorialStageType.League01, CharacterType.GRACE, "league")
        {
            // the hall is looked for only where it can be
            IsHere = static () => Containers.Get<RuntimePagesScriptable>().Data is { currentPage: LeaguePages.League, HasPopupOpen: false } && LeagueMenuController.Current is { currentMenu: LeagueMenu.ITEMS_MENU },
            At = new InventoryTarget { forceOpenInventory = true },
            Deed = static () => World.Current.Scenes.Find<ItemsMenuView>()?.HasChanged() == true,
        }.Create(),
    ];
}
