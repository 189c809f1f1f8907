namespace Vantor;

/// <summary>How far a prepared player has come.</summary>
public enum SampleProgress
{
    New,
    Middle,
    Full,
}

/// <summary>Players to look at single pages with, where nobody signs in.</summary>
public static class SamplePlayer
{
    public static void Use(SampleProgress progress)
    {
        SampleCity.UseWithoutPlayer();
        if (progress == SampleProgress.New)
            return;
        var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
        var (level, money, items, buildings) = progress == SampleProgress.Full ? (50, 12_345_678, 1000, 150) : (12, 48_500, 200, 45);
        (player.playerStatus.level, player.playerWallet.sc, player.playerWallet.hc) = (level, money, money / 200);
        player.playerInventory.itemsData.Clear();
        SampleInventory.Fill(items, items * 5 / 4);
        SampleCity.Grow(player.playerCity, buildings);
        if (progress == SampleProgress.Full)
            SampleCity.Dress(player);
        player.playerStatus.CountCity(player.playerCity, Containers.Get<SettingsNetworthConfigScriptable>().Data, Containers.Get<SettingsMilestoneNetworthScriptable>().Data);
    }
}
