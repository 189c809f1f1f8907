using static Vantor.GameUpdateType;

namespace Tests.Game.Net;

public sealed class GameUpdateSettingsTests
{
    [Fact]
    public void Added_update_types_take_the_positions_of_the_last_removed_ones()
    {
        var settings = new GameUpdateSettings();
        var types = settings.gameUpdateDictionary.Keys;
        Assert.Equal([Status, ServerTime, Wallet, HaulShop, Extras, MysteryBox], types.Take(6));

        // removes two types, and adds a new one, which must take the position of Extras
        settings.RemoveGameUpdate(Wallet);
        settings.RemoveGameUpdate(Extras);
        settings.AddGameUpdate(AdControl);
        Assert.Equal([Status, ServerTime, HaulShop, AdControl, MysteryBox], types.Take(5));

        // adds all missing types; Wallet comes first, and must take the position that is still free
        settings.SetFullGameUpdate();
        Assert.Equal([Status, ServerTime, Wallet, HaulShop, AdControl, MysteryBox], types.Take(6));

        // after that, no position is free for Extras, so it must be the last type
        Assert.Equal(Extras, types.Last());
    }
}
