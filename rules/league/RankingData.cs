namespace Vantor.RuntimeData;

/// <summary>The players with the highest net worth, and the position of the current player.</summary>
public class RankingData
{
    /// <summary>The assumed number of players in the whole ranking.
    /// It is needed to estimate the position of a player who isn't among the top players.</summary>
    const int RankedPlayers = 10_000;

    public PlayerRankingData player = new();
    public List<PlayerRankingData> topPlayers = [];

    /// <summary>Adds the current player to the top players if the player's net worth is high enough, and numbers all entries.</summary>
    public void Initialize(PlayerStatusData status)
    {
        player.isCurrentPlayer = true;
        player.networthBreakdown = status.GetNetworthBreakdown();
        var count = topPlayers.Count;
        if (topPlayers.RemoveAll(one => one.id == player.id) > 0)
            Add();
        else if (count == 0 || player.networth >= topPlayers.Min(static one => one.networth ?? 0))
        {
            Add();
            // The list is now one player too long, because the current player was added.
            // Removes the last player, or the one before if the last one is the current player.
            if (count > 0)
                topPlayers.RemoveAt(topPlayers[^1] == player ? count - 1 : count);
        }
        else
        {
            SortByNetworth();
            player.rankingPosition = EstimatePosition() ?? player.rankingPosition;
        }

        for (var index = 0; index < topPlayers.Count; index++)
        {
            var one = topPlayers[index];
            one.isCurrentPlayer = one.id == player.id;
            one.networth = one.networth ?? 0;
            one.rankingPosition = index + 1;
        }

        void Add()
        {
            topPlayers.Add(player);
            SortByNetworth();
        }
    }

    void SortByNetworth() => topPlayers = [.. topPlayers.OrderByDescending(static one => one.networth ?? long.MinValue)];

    /// <summary>Estimates the position of the current player, who isn't among the top players.
    /// Below the top players, net worth is assumed to fall along a curve to 0.</summary>
    int? EstimatePosition()
    {
        if (player.networth is not { } networth || topPlayers[^1].networth is not { } last)
            return null;

        long count = topPlayers.Count, width = (RankedPlayers - count) * RankedPlayers;
        var a = width == 0 ? 0 : -(last * count / width);
        double b = a * count + networth, c = last * count;
        var position = Math.Round((-b + Math.Sqrt(b * b - 4.0 * a * c)) / (-2.0 * a));
        return double.IsFinite(position) ? (int)Math.Max(count + 1, position) : (int)count + 1;
    }
}
