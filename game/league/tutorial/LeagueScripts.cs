using Vantor.League;

namespace Vantor.Tutorial;

public sealed class LeagueScripts : TutorialScript
{
    public override IEnumerable<TutorialStage> Stages =>
    [
        new DoorStage(TutorialStageType.League01, CharacterType.GRACE, "league")
        {
            IsHere = static () => LeagueMenuController.Current is { currentMenu: LeagueMenu.ITEMS_MENU } && !Containers.Get<RuntimePagesScriptable>().Data.HasPopupOpen,
            At = new InventoryTarget { forceOpenInventory = true },
            Deed = static () => World.Current.Scenes.Find<ItemsMenuView>()?.HasChanged() == true,
        }.Create(),
    ];
}
