namespace Vantor;

/// <summary>Players to look at single pages with, where nobody signs in.</summary>
public static class SamplePlayer
{
    public static void Use(SampleProgress progress)
    {
        SampleCity.UseWithoutPlayer();
        if (progress == SampleProgress.New)
            return;
        var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
        var (_, _, items, buildings) = SamplePlayers.MeasureOf(progress);
        SamplePlayers.Enrich(player, progress);
        player.playerInventory.itemsData.Clear();
        SampleInventory.Fill(items, items * 5 / 4);
        SampleCity.Grow(player.playerCity, buildings);
        if (progress == SampleProgress.Full)
            SampleCity.Dress(player);
        player.playerStatus.CountCity(player.playerCity, Containers.Get<SettingsNetworthConfigScriptable>().Data, Containers.Get<SettingsMilestoneNetworthScriptable>().Data);
    }
}
