namespace Vantor.League;

/// <summary>Names of the league's scene, pages and popups.</summary>
public static class LeaguePages
{
    public const string
        Scene = "LeagueScene",
        League = "IN_LEAGUE",
        Divisions = "IN_DIVISION_MENU",
        Items = "IN_ITEMS_MENU",
        Ranking = "IN_RANKING_MENU",
        Rewards = "IN_REWARDS_MENU",
        Maintenance = "LEAGUE_MAINTANCE_POPUP",
        Presentation = "IN_PRESENTATION_LEAGUE_POPUP",
        Registering = "IN_REGISTERING_POPUP",
        Rules = "IN_LEAGUE_RULES_POPUP",
        PlayerItems = "IN_PLAYER_ITEMS_RANKING_POPUP",
        Error = "IN_GENERIC_ERROR",
        DiscardChanges = "IN_CONFIRM_DISCARD_CHANGES_POPUP",
        ExitWithoutItems = "IN_CONFIRM_EXIT_WITHOUT_ITEMS_POPUP";
}
