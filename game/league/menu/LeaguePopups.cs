using static Vantor.UI.Kit.LeaguePartFactory;

namespace Vantor.League;

/// <summary>Adds the league's popups: another player's items, the rules, and messages.</summary>
static class LeaguePopups
{
    public static void AddTo(World world)
    {
        Popup(LeaguePages.PlayerItems, PlayerItemsLeaguePopup.Build);
        Popup(LeaguePages.Rules, RulesPopupView.Build);
        Popup(LeaguePages.Presentation, PresentationLeaguePopupView.Build);
        Popup(LeaguePages.Registering, RegisteringPopupView.Build);
        Popup(LeaguePages.Maintenance, static canvas => MessagePopup(canvas, LeaguePages.Maintenance,
            "maintenance_title", "maintenance_text", "broken", Leave, (ButtonStyle.Buy, "ok", Leave)));
        Popup(LeaguePages.Error,
            static canvas => MessagePopup(canvas, LeaguePages.Error, "error_title", "error_text", "cloud_off", Leave, (ButtonStyle.Buy, "ok", Leave)));
        Popup(LeaguePages.DiscardChanges, static canvas => MessagePopup(canvas,
            LeaguePages.DiscardChanges, "discard_title", "discard_text", "league", ClosePopup,
            (ButtonStyle.Secondary, "discard_yes", ItemsMenuView.DiscardChanges), (ButtonStyle.Buy, "discard_no", ClosePopup)));
        Popup(LeaguePages.ExitWithoutItems, static canvas =>
        {
            var reminder = MessagePopup(canvas, LeaguePages.ExitWithoutItems, "empty_title", "empty_text", "league", ClosePopup,
                (ButtonStyle.Secondary, "empty_yes", Leave), (ButtonStyle.Buy, "empty_no", ClosePopup));
            // the back key also leaves the page, because the player loses nothing
            reminder.Object.Find("empty_yes")!.Get<ButtonUI>()!.PressOnBackKey();
            return reminder;
        });

        void Popup(string name, Func<SceneObject, UIBasePage> build) => ScenePages.Add(world, new(name, build) { Scene = LeaguePages.Scene, IsPopup = true });
    }

    public static void ClosePopup() => Send(new TriggerClosePopup());

    static void Leave()
    {
        ClosePopup();
        LeagueMenuController.Current?.CloseLeague();
    }
}
