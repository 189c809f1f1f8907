using Vantor.App;
using Vantor.NetworthViews;

namespace Vantor;

/// <summary>Opens the net worth pages in different states, for tests and screenshots.</summary>
public sealed class NetworthWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        At(1), At(20), At(50),
        new("net worth ranking", static () => Open(NetworthMenu.MenuType.RANKING)),
        new("net worth report", static () => Open(NetworthMenu.MenuType.REPORT)),
        new(NetworthPages.OtherReport, static async () =>
        {
            await Open(NetworthMenu.MenuType.RANKING);
            Send(new TriggerOtherPlayerReport(Containers.Get<RuntimeRankingScriptable>().Data.topPlayers[0]));
        }),
        new(NetworthPages.LevelUp, static async () =>
        {
            var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
            player.playerMilestones.collectedLevels.Remove(player.playerStatus.highestLevelNetworth);
            Containers.Get<RuntimeNetworthLevelUpScriptable>().Data.SetLevelUp(new(player.playerStatus.levelNetworth, player.playerStatus.levelNetworth - 1));
            await PageWay.Open(NetworthPages.LevelUp);
        }),
    ];

    static PageWay At(int level) => new($"mountain road {level}", async () =>
    {
        var status = Containers.Get<RuntimePlayerStatusScriptable>().Data;
        (status.levelNetworth, status.highestLevelNetworth) = (level, level);
        await Open(NetworthMenu.MenuType.MILESTONES);
    });

    static async Task Open(NetworthMenu.MenuType menu)
    {
        NetworthMenu.Open(menu);
        await PageWay.Open(NetworthPages.Menu);
    }
}
