using Vantor.App;
using Vantor.NetworthViews;

namespace Vantor;

/// <summary>Opens the net worth pages in different states, for tests and screenshots.</summary>
public sealed class NetworthPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        CreateRoadRoute(networthLevel: 1),
        CreateRoadRoute(networthLevel: 20),
        CreateRoadRoute(networthLevel: 50),
        new("net worth ranking", static () => OpenNetworthMenu(NetworthMenu.MenuType.RANKING)),
        new("net worth report", static () => OpenNetworthMenu(NetworthMenu.MenuType.REPORT)),
        new(NetworthPageNames.OtherPlayersReport, OpenReportOfBestPlayer),
        new(NetworthPageNames.LevelUp, OpenLevelUpPage),
    ];

    static async Task OpenReportOfBestPlayer()
    {
        await OpenNetworthMenu(NetworthMenu.MenuType.RANKING);
        Send(new TriggerOtherPlayerReport(GameData.Get<RuntimeRankingScriptable>().Data.topPlayers[0]));
    }

    /// <summary>Opens the page for a new net worth level, as if the player had just reached the current level.</summary>
    static async Task OpenLevelUpPage()
    {
        var status = GameData.PlayerStatus;
        SetNewLevel(status.levelNetworth);

        // the page only shows levels whose mystery box can still be collected. The test player's highest level is also the current one
        GameData.Player.playerMilestones.collectedLevels.Remove(status.highestLevelNetworth);
        await PageRoute.OpenPageAndWaitUntilLoaded(NetworthPageNames.LevelUp);
    }

    /// <summary>Stores a level as new. If there is no new level, the page closes immediately.</summary>
    static void SetNewLevel(int level)
    {
        var levelUp = GameData.Get<RuntimeNetworthLevelUpScriptable>().Data;
        levelUp.SetLevelUp(new(newLevel: level, oldLevel: level - 1));
    }

    /// <summary>Creates a route to the road with all net worth levels, on which the player has reached one of them.</summary>
    static PageRoute CreateRoadRoute(int networthLevel) => new($"mountain road {networthLevel}", async () =>
    {
        var status = GameData.PlayerStatus;
        status.levelNetworth = networthLevel;
        status.highestLevelNetworth = networthLevel;
        await OpenNetworthMenu(NetworthMenu.MenuType.MILESTONES);
    });

    static async Task OpenNetworthMenu(NetworthMenu.MenuType menu)
    {
        NetworthMenu.OpenPage(menu);
        await PageRoute.OpenPageAndWaitUntilLoaded(NetworthPageNames.MainPage);
    }
}
