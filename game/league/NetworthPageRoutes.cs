using Vantor.App;
using Vantor.NetworthViews;

namespace Vantor;

/// <summary>Opens the net worth pages in different states, for tests and screenshots.</summary>
public sealed class NetworthPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        CreateRoadRoute(1), CreateRoadRoute(20), CreateRoadRoute(50),
        new("net worth ranking", static () => Open(NetworthMenu.MenuType.RANKING)),
        new("net worth report", static () => Open(NetworthMenu.MenuType.REPORT)),
        new(NetworthPages.OtherReport, static async () =>
        {
            await Open(NetworthMenu.MenuType.RANKING);
            Send(new TriggerOtherPlayerReport(DataContainers.Get<RuntimeRankingScriptable>().Data.topPlayers[0]));
        }),
        new(NetworthPages.LevelUp, static async () =>
        {
            var player = DataContainers.Get<RuntimePlayerDataScriptable>().Data;
            player.playerMilestones.collectedLevels.Remove(player.playerStatus.highestLevelNetworth);
            DataContainers.Get<RuntimeNetworthLevelUpScriptable>().Data
                .SetLevelUp(new(player.playerStatus.levelNetworth, player.playerStatus.levelNetworth - 1));
            await PageRoute.Open(NetworthPages.LevelUp);
        }),
    ];

    static PageRoute CreateRoadRoute(int networthLevel) => new($"mountain road {networthLevel}", async () =>
    {
        var status = DataContainers.Get<RuntimePlayerStatusScriptable>().Data;
        (status.levelNetworth, status.highestLevelNetworth) = (networthLevel, networthLevel);
        await Open(NetworthMenu.MenuType.MILESTONES);
    });

    static async Task Open(NetworthMenu.MenuType menu)
    {
        NetworthMenu.Open(menu);
        await PageRoute.Open(NetworthPages.Menu);
    }
}
