using Vantor.App;
using Vantor.NetworthViews;

namespace Vantor;

/// <summary>Opens the net worth pages in different states, for tests and screenshots.</summary>
public sealed class NetworthPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        CreateRoadRoute(1), CreateRoadRoute(20), CreateRoadRoute(50),
        new("net worth ranking", static () => OpenNetworthMenu(NetworthMenu.MenuType.RANKING)),
        new("net worth report", static () => OpenNetworthMenu(NetworthMenu.MenuType.REPORT)),
        new(NetworthPageNames.OtherPlayersReport, static async () =>
        {
            await OpenNetworthMenu(NetworthMenu.MenuType.RANKING);
            Send(new TriggerOtherPlayerReport(GameData.Get<RuntimeRankingScriptable>().Data.topPlayers[0]));
        }),
        new(NetworthPageNames.LevelUp, static async () =>
        {
            var player = GameData.Player;
            player.playerMilestones.collectedLevels.Remove(player.playerStatus.highestLevelNetworth);
            GameData.Get<RuntimeNetworthLevelUpScriptable>().Data
                .SetLevelUp(new(player.playerStatus.levelNetworth, player.playerStatus.levelNetworth - 1));
            await PageRoute.OpenPageAndWaitUntilLoaded(NetworthPageNames.LevelUp);
        }),
    ];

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
