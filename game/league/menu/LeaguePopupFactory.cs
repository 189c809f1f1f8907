using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>Adds the league's popups: another player's items, the rules, and messages.</summary>
static class LeaguePopupFactory
{
    public static void RegisterLeaguePopups(World world)
    {
        AddPopup(world, LeaguePageNames.PlayerItemsPopup, PlayerItemsLeaguePopup.Build);
        AddPopup(world, LeaguePageNames.RulesPopup, RulesPopupView.Build);
        AddPopup(world, LeaguePageNames.Presentation, PresentationLeaguePopupView.Build);
        AddPopup(world, LeaguePageNames.Registering, RegisteringPopupView.Build);
        AddPopup(world, LeaguePageNames.MaintenancePopup, BuildMaintenancePopup);
        AddPopup(world, LeaguePageNames.ErrorPopup, BuildErrorPopup);
        AddPopup(world, LeaguePageNames.ConfirmDiscardChanges, BuildDiscardQuestion);
        AddPopup(world, LeaguePageNames.ConfirmExitWithoutItems, BuildExitQuestion);
    }

    static void AddPopup(World world, string name, Func<SceneObject, UIBasePage> build) =>
        ScenePages.AddPage(world, new(name, build) { SceneName = LeaguePageNames.SceneName, IsPopup = true });

    static UIPage BuildMaintenancePopup(SceneObject canvas) => AddMessagePopup(canvas, LeaguePageNames.MaintenancePopup,
        "maintenance_title", "maintenance_text", "broken", onClose: LeaveLeague,
        (ButtonStyle.Primary, "ok", LeaveLeague));

    static UIPage BuildErrorPopup(SceneObject canvas) => AddMessagePopup(canvas, LeaguePageNames.ErrorPopup,
        "error_title", "error_text", "cloud_off", onClose: LeaveLeague,
        (ButtonStyle.Primary, "ok", LeaveLeague));

    /// <summary>Builds the popup that asks whether to lose the changes to the selected items.</summary>
    static UIPage BuildDiscardQuestion(SceneObject canvas) => AddMessagePopup(canvas, LeaguePageNames.ConfirmDiscardChanges,
        "discard_title", "discard_text", "league", onClose: CloseCurrentPopup,
        (ButtonStyle.Secondary, "discard_yes", ItemsMenuView.DiscardChanges),
        (ButtonStyle.Primary, "discard_no", CloseCurrentPopup));

    /// <summary>Builds the popup that asks whether to leave the league without having selected any item.</summary>
    static UIPage BuildExitQuestion(SceneObject canvas)
    {
        const string leaveKey = "empty_yes", stayKey = "empty_no";
        var popup = AddMessagePopup(canvas, LeaguePageNames.ConfirmExitWithoutItems,
            titleKey: "empty_title", textKey: "empty_text", icon: "league", onClose: CloseCurrentPopup,
            (ButtonStyle.Secondary, leaveKey, LeaveLeague),
            (ButtonStyle.Primary, stayKey, CloseCurrentPopup));

        // the back key leaves the league, because the player loses nothing by leaving
        var leaveButton = popup.Object.Find(leaveKey)!;
        leaveButton.Get<ButtonUI>()!.PressOnBackKey();
        return popup;
    }

    public static void CloseCurrentPopup() => Send(new TriggerClosePopup());

    /// <summary>Closes the popup, and returns to the city.</summary>
    public static void LeaveLeague()
    {
        CloseCurrentPopup();
        LeagueMenuController.CurrentPage?.CloseLeague();
    }
}
