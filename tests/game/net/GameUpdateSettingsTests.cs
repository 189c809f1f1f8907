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

        // removes Wallet first and Extras last, so the new type must take the position of Extras
        settings.RemoveGameUpdate(Wallet);
        settings.RemoveGameUpdate(Extras);
        settings.AddGameUpdate(AdControl);
        Assert.Equal([Status, ServerTime, HaulShop, AdControl, MysteryBox], types.Take(5));

        // adds all missing types, beginning with Wallet, which must return to its old position
        settings.SetFullGameUpdate();
        Assert.Equal([Status, ServerTime, Wallet, HaulShop, AdControl, MysteryBox], types.Take(6));

        // the new type has the old position of Extras, so Extras must now be the last type
        Assert.Equal(Extras, types.Last());
    }
}
