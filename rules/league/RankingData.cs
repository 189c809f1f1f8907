namespace Vantor.RuntimeData;

/// <summary>The players with the highest net worth, and the position of the current player.</summary>
public class RankingData
{
    /// <summary>The assumed number of players in the whole ranking.
    /// It is needed to estimate the position of a player who isn't among the top players.</summary>
    const int RankedPlayers = 10_000;

    public PlayerRankingData player = new();
    public List<PlayerRankingData> topPlayers = [];

    /// <summary>Numbers the top players. Adds the current player to them or, if the player's net worth is too low for that, estimates the position.</summary>
    public void Initialize(PlayerStatusData status)
    {
        player.isCurrentPlayer = true;
        player.networthBreakdown = status.GetNetworthBreakdown();

        // replaces the current player's entry in the server's list, because its net worth may be out of date
        var wasTopPlayer = topPlayers.RemoveAll(entry => entry.id == player.id) > 0;
        var isOnlyPlayer = topPlayers.Count == 0;
        if (wasTopPlayer || isOnlyPlayer)
            AddCurrentPlayer();
        else if (player.networth >= topPlayers.Min(static entry => entry.networth ?? 0))
            ReplaceLastPlayer();
        else
        {
            SortByNetworth();
            player.rankingPosition = EstimatePosition() ?? player.rankingPosition;
        }

        NumberTopPlayers();
    }

    void AddCurrentPlayer()
    {
        topPlayers.Add(player);
        SortByNetworth();
    }

    /// <summary>Adds the current player, and removes the last of the others, so that the list stays as long as before.</summary>
    void ReplaceLastPlayer()
    {
        AddCurrentPlayer();
        var lastOtherIndex = topPlayers.FindLastIndex(entry => entry != player);
        topPlayers.RemoveAt(lastOtherIndex);
    }

    void SortByNetworth() => topPlayers = [.. topPlayers.OrderByDescending(static entry => entry.networth ?? long.MinValue)];

    /// <summary>Sets the position of each top player, and marks the current player.</summary>
    void NumberTopPlayers()
    {
        for (var index = 0; index < topPlayers.Count; index++)
        {
            var entry = topPlayers[index];
            entry.rankingPosition = index + 1;
            entry.isCurrentPlayer = entry.id == player.id;
            entry.networth ??= 0;
        }
    }

    /// <summary>Estimates the position of the current player, who isn't among the top players. Returns null if a net worth is unknown.</summary>
    int? EstimatePosition()
    {
        var networth = player.networth;
        var lastTopNetworth = topPlayers[^1].networth;
        if (networth is null || lastTopNetworth is null)
            return null;

        var bestPossiblePosition = topPlayers.Count + 1;
        var position = Math.Round(FindPositionOnCurve(networth.Value, lastTopNetworth.Value, topPlayers.Count));
        return double.IsFinite(position) ? (int)Math.Max(bestPossiblePosition, position) : bestPossiblePosition;
    }

    /// <summary>Estimates the position of a player with less net worth than all top players. From the last top player to the last player of the ranking,
    /// net worth is assumed to fall to 0 along a curve. The result isn't finite if the curve is too flat.</summary>
    static double FindPositionOnCurve(long networth, long lastTopNetworth, long topCount)
    {
        // the curve is: networth = scale / position - decline * (position - topCount)
        var scale = lastTopNetworth * topCount;
        var declineDivisor = (RankedPlayers - topCount) * RankedPlayers;
        var decline = declineDivisor == 0 ? 0 : scale / declineDivisor;

        // the same, multiplied by the position: decline * position² + (networth - decline * topCount) * position - scale = 0
        return SolveQuadraticEquation(a: decline, b: networth - decline * topCount, c: -scale);
    }

    /// <summary>Returns the larger solution of a * x² + b * x + c = 0.</summary>
    static double SolveQuadraticEquation(double a, double b, double c) => (-b + Math.Sqrt(b * b - 4 * a * c)) / (2 * a);
}
