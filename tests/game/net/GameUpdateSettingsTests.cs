using static Vantor.GameUpdateType;

namespace Tests.Game.Net;

public sealed class GameUpdateSettingsTests
{
    [Fact]
    public void New_blocks_take_the_places_that_were_freed_last()
    {
        var settings = new GameUpdateSettings();
        settings.RemoveGameUpdate(Wallet);
        settings.RemoveGameUpdate(Extras);
        settings.AddGameUpdate(AdControl);
        Assert.Equal([Status, ServerTime, HaulShop, AdControl, MysteryBox], settings.gameUpdateDictionary.Keys.Take(5));
        settings.SetFullGameUpdate();
        Assert.Equal([Status, ServerTime, Wallet, HaulShop, AdControl, MysteryBox], settings.gameUpdateDictionary.Keys.Take(6));
        Assert.Equal(Extras, settings.gameUpdateDictionary.Keys.Last());
    }
}
