using static Vantor.GameUpdateType;

namespace Tests.Game.Net;

public sealed class GameUpdateSettingsTests
{
    [Fact]
    public void Added_update_types_take_the_positions_of_the_last_removed_ones()
    {
        var settings = new GameUpdateSettings();
        settings.RemoveGameUpdate(Wallet);
        settings.RemoveGameUpdate(Extras);
        settings.AddGameUpdate(AdControl);

        // AdControl takes the place of Extras, which was removed last
        Assert.Equal([Status, ServerTime, HaulShop, AdControl, MysteryBox], settings.gameUpdateDictionary.Keys.Take(5));

        // of the missing types, Wallet is added first and takes the free place. Extras comes last
        settings.SetFullGameUpdate();
        Assert.Equal([Status, ServerTime, Wallet, HaulShop, AdControl, MysteryBox], settings.gameUpdateDictionary.Keys.Take(6));
        Assert.Equal(Extras, settings.gameUpdateDictionary.Keys.Last());
    }
}
