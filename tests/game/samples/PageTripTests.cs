namespace Tests.Game.Samples;

public sealed class PageTripTests : IDisposable
{
    readonly PassingFolder folder = new();

    public void Dispose() => folder.Dispose();

    /// <summary>As the command line does it, with the real server.</summary>
    [Fact]
    public void A_page_shows_what_has_happened_since_the_player_began()
    {
        var ahead = TimeSpan.FromDays(PageTrip.Find("pawnshop bad offer")!.Days);
        var clock = new SteppedClock(DateTimeOffset.UtcNow + ahead);
        using var world = new World(clock);
        Features.AddAllTo(world);
        Assert.Contains("IN_PAWNSHOP", PageTrip.PagesOf(world));
        using var start = StartUp.Begin(folder.Path, SampleProgress.Full, ahead);
        world.Scenes.Find<LocalServer>()!.program = Path.Combine(AppContext.BaseDirectory, "Server");
        new PageTrip(world, clock).Go("pawnshop bad offer");
        Assert.True(world.Scenes.Find<PawnshopBuildingMenu>()!.offerPopup.Object.ActiveInHierarchy);
        Assert.InRange(GameTimeController.GetServerCurrentTime() - DateTime.UtcNow, ahead, ahead + TimeSpan.FromMinutes(5));
        Assert.Equal(DateTime.UtcNow, Containers.Get<RuntimePlayerDataScriptable>().Data.playerInventory.itemsData.Max(static item => item.acquisitionDate), TimeSpan.FromMinutes(5));
    }
}
