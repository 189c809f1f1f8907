namespace Vantor.League;

/// <summary>Names of the league's scene, pages and popups.</summary>
public static class LeaguePageNames
{
    public const string
        SceneName = "LeagueScene",
        MainPage = "IN_LEAGUE",
        Divisions = "IN_DIVISION_MENU",
        Items = "IN_ITEMS_MENU",
        Ranking = "IN_RANKING_MENU",
        Rewards = "IN_REWARDS_MENU",
        MaintenancePopup = "LEAGUE_MAINTANCE_POPUP",
        Presentation = "IN_PRESENTATION_LEAGUE_POPUP",
        Registering = "IN_REGISTERING_POPUP",
        RulesPopup = "IN_LEAGUE_RULES_POPUP",
        PlayerItemsPopup = "IN_PLAYER_ITEMS_RANKING_POPUP",
        ErrorPopup = "IN_GENERIC_ERROR",
        ConfirmDiscardChanges = "IN_CONFIRM_DISCARD_CHANGES_POPUP",
        ConfirmExitWithoutItems = "IN_CONFIRM_EXIT_WITHOUT_ITEMS_POPUP";
}
