using static Vantor.UI.Kit.LeaguePartFactory;

namespace Vantor.League;

/// <summary>Adds the league's popups: another player's items, the rules, and messages.</summary>
static class LeaguePopups
{
    public static void AddTo(World world)
    {
        AddPopup(LeaguePages.PlayerItems, PlayerItemsLeaguePopup.Build);
        AddPopup(LeaguePages.Rules, RulesPopupView.Build);
        AddPopup(LeaguePages.Presentation, PresentationLeaguePopupView.Build);
        AddPopup(LeaguePages.Registering, RegisteringPopupView.Build);
        AddPopup(LeaguePages.Maintenance, static canvas => MessagePopup(canvas, LeaguePages.Maintenance,
            "maintenance_title", "maintenance_text", "broken", Leave, (ButtonStyle.Buy, "ok", Leave)));
        AddPopup(LeaguePages.Error,
            static canvas => MessagePopup(canvas, LeaguePages.Error, "error_title", "error_text", "cloud_off", Leave, (ButtonStyle.Buy, "ok", Leave)));
        AddPopup(LeaguePages.DiscardChanges, static canvas => MessagePopup(canvas,
            LeaguePages.DiscardChanges, "discard_title", "discard_text", "league", ClosePopup,
            (ButtonStyle.Secondary, "discard_yes", ItemsMenuView.DiscardChanges), (ButtonStyle.Buy, "discard_no", ClosePopup)));
        AddPopup(LeaguePages.ExitWithoutItems, static canvas =>
        {
            var popup = MessagePopup(canvas, LeaguePages.ExitWithoutItems, "empty_title", "empty_text", "league", ClosePopup,
                (ButtonStyle.Secondary, "empty_yes", Leave), (ButtonStyle.Buy, "empty_no", ClosePopup));
            // the back key presses the button that leaves the league, because the player loses nothing
            popup.Object.Find("empty_yes")!.Get<ButtonUI>()!.PressOnBackKey();
            return popup;
        });

        void AddPopup(string name, Func<SceneObject, UIBasePage> build) =>
            ScenePages.Add(world, new(name, build) { Scene = LeaguePages.Scene, IsPopup = true });
    }

    public static void ClosePopup() => Send(new TriggerClosePopup());

    static void Leave()
    {
        ClosePopup();
        LeagueMenuController.Current?.CloseLeague();
    }
}
