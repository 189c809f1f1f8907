namespace Vantor.RuntimeData;

/// <summary>The richest players, and where among all the player stands.</summary>
public class RankingData
{
    /// <summary>So many are thought to be ranked.</summary>
    const int RankedPlayers = 10_000;

    public PlayerRankingData player = new();
    public List<PlayerRankingData> topPlayers = [];

    /// <summary>Puts the player into the list where he belongs, with what he knows of himself, and numbers all.</summary>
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
            // who ties with the last one takes his place
            if (count > 0)
                topPlayers.RemoveAt(topPlayers[^1] == player ? count - 1 : count);
        }
        else
        {
            Order();
            player.rankingPosition = EstimatePosition() ?? player.rankingPosition;
        }
        for (var index = 0; index < topPlayers.Count; index++)
        {
            var one = topPlayers[index];
            (one.isCurrentPlayer, one.networth, one.rankingPosition) = (one.id == player.id, one.networth ?? 0, index + 1);
        }

        void Add()
        {
            topPlayers.Add(player);
            Order();
        }
    }

    void Order() => topPlayers = [.. topPlayers.OrderByDescending(static one => one.networth ?? long.MinValue)];

    /// <summary>Behind the list, on a curve from its last entry down to nothing.</summary>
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
