namespace Tests.Game.City;

/// <summary>However a journey ends, the player sees what the server keeps.</summary>
public abstract partial class CityGameTest
{
    /// <summary>The test changes records that only the client has.</summary>
    protected bool pretends;

    static object Belongings(PlayerData player) => (player.playerWallet.sc, player.playerWallet.hc, player.playerWallet.socialCoin, player.playerWallet.GetAllMaterialsAmount(), player.playerStatus.level, player.playerStatus.experience,
        player.playerInventory.itemsLimitCount, string.Join(' ', player.playerInventory.itemsData.Select(static item => item.playerItemId).Order(StringComparer.Ordinal)));

    public override void Dispose()
    {
        object? seen = null, kept = null;
        if (!pretends && !causesErrors && !Proxy.HasSpoilt && IsCityFree && !Player.isVisitingCity)
        {
            Rest(60);
            (seen, kept) = (Belongings(Player), Belongings(Server));
        }
        base.Dispose();
        Assert.Equal(kept, seen);
    }
}
