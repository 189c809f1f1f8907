using static Vantor.GameUpdateType;

namespace Tests.Game.Net;

public sealed class GameUpdateSettingsTests
{
    [Fact]
    public void Added_update_types_take_the_positions_of_the_last_removed_ones()
    {
        // the first types are Status, ServerTime, Wallet, HaulShop, Extras and MysteryBox, in this order
        var settings = new GameUpdateSettings();
        var types = settings.gameUpdateDictionary.Keys;
        settings.RemoveGameUpdate(Wallet);
        settings.RemoveGameUpdate(Extras);

        // a new type must take the place of Extras, which was removed last
        settings.AddGameUpdate(AdControl);
        Assert.Equal([Status, ServerTime, HaulShop, AdControl, MysteryBox], types.Take(5));

        // adds the missing types, first Wallet and then Extras; Wallet must take the free place, which is its old one
        settings.SetFullGameUpdate();
        Assert.Equal([Status, ServerTime, Wallet, HaulShop, AdControl, MysteryBox], types.Take(6));

        // for Extras, no place is free, so it must come last
        Assert.Equal(Extras, types.Last());
    }
}
