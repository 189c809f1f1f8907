using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>Adds the league's popups: another player's items, the rules, and messages.</summary>
static class LeaguePopupFactory
{
    public static void RegisterLeaguePopups(World world)
    {
        AddPopup(LeaguePageNames.PlayerItemsPopup, PlayerItemsLeaguePopup.Build);
        AddPopup(LeaguePageNames.RulesPopup, RulesPopupView.Build);
        AddPopup(LeaguePageNames.Presentation, PresentationLeaguePopupView.Build);
        AddPopup(LeaguePageNames.Registering, RegisteringPopupView.Build);
        AddPopup(LeaguePageNames.MaintenancePopup, static canvas => AddMessagePopup(canvas, LeaguePageNames.MaintenancePopup,
            "maintenance_title", "maintenance_text", "broken", LeaveLeague, (ButtonStyle.Primary, "ok", LeaveLeague)));
        AddPopup(LeaguePageNames.ErrorPopup,
            static canvas => AddMessagePopup(canvas, LeaguePageNames.ErrorPopup, "error_title", "error_text", "cloud_off", LeaveLeague,
                (ButtonStyle.Primary, "ok", LeaveLeague)));
        AddPopup(LeaguePageNames.ConfirmDiscardChanges, static canvas => AddMessagePopup(canvas,
            LeaguePageNames.ConfirmDiscardChanges, "discard_title", "discard_text", "league", CloseCurrentPopup,
            (ButtonStyle.Secondary, "discard_yes", ItemsMenuView.DiscardChanges), (ButtonStyle.Primary, "discard_no", CloseCurrentPopup)));
        AddPopup(LeaguePageNames.ConfirmExitWithoutItems, static canvas =>
        {
            var popup = AddMessagePopup(canvas, LeaguePageNames.ConfirmExitWithoutItems, "empty_title", "empty_text", "league", CloseCurrentPopup,
                (ButtonStyle.Secondary, "empty_yes", LeaveLeague), (ButtonStyle.Primary, "empty_no", CloseCurrentPopup));
            // lets the back key press the button that leaves the league, because the player loses nothing by leaving
            popup.Object.Find("empty_yes")!.Get<ButtonUI>()!.PressOnBackKey();
            return popup;
        });

        void AddPopup(string name, Func<SceneObject, UIBasePage> build) =>
            ScenePages.AddPage(world, new(name, build) { SceneName = LeaguePageNames.SceneName, IsPopup = true });
    }

    public static void CloseCurrentPopup() => Send(new TriggerClosePopup());

    static void LeaveLeague()
    {
        CloseCurrentPopup();
        LeagueMenuController.CurrentPage?.CloseLeague();
    }
}
