using Tests.Game.City;

namespace Tests.Game.Collections;

public sealed class NewCollectionTests : WorldTest
{
    static GlobalCollectionUnlockedView View => World.Current.Scenes.Find<GlobalCollectionUnlockedView>()!;

    static void Find(params string[] itemConfigIds) => EventManager.Instance.DispatchEvent(
        new OnNewItemsInInventory([.. itemConfigIds.Select(static kind => DataContainers.Get<DatabaseItemsScriptable>().CreateRuntimeItemById(kind))]));

    string? Shown()
    {
        // waits until the popup has opened or closed, and accepts taps
        Step(60);
        return View.groupTransition.hasEntered ? View.collectionData!.collectionId : null;
    }

    string? GoOn()
    {
        GlobalCollectionUnlockedView.Continue();
        return Shown();
    }

    [Fact]
    public void Each_collection_is_announced_with_its_first_find_and_later_ones_wait()
    {
        Features.AddAllTo(World);
        GlobalCollectionUnlockedView.Build(Canvas.Create("layer").Object);
        DataContainers.Get<RuntimeCatalogScriptable>().Data
            .FillRuntimeData([new() { itemConfigId = "claw_hammer" }], null, DataContainers.Get<DatabaseItemsScriptable>());
        Find("big_wrench");
        Assert.Null(Shown());
        // after an auction that ended while the player was away, the popup must wait until the player has seen its items
        var gameplay = DataContainers.Get<RuntimeGameplayScriptable>().Data;
        gameplay.hasUnreadArrival = true;
        Find("acoustic_guitar", "snare_drum", "top_hat");
        Assert.Null(Shown());
        gameplay.hasUnreadArrival = false;
        Assert.Equal("garage_band", Shown());
        // the popup must also catch taps near the edge of the screen
        Assert.Same(View, World.Ui.Input.Raycast(World.Ui.ScreenSize * 0.04f)?.GetInParents<GlobalCollectionUnlockedView>());
        Assert.Equal(5, View.Cards.Count);
        Find("knight_helmet", "snare_drum");
        Assert.Equal(("opera_night", "knights_hall", null), (GoOn(), GoOn(), GoOn()));
        Assert.False(RuntimeCollectionScriptableData.globalCollectionPageIsOpen);

        Find("teddy_bear", "alarm_clock", "garden_gnome", "desk_stapler", "soccer_ball");
        // waits for 20 seconds, after which the popup must still be open; a tap anywhere then leads on
        var first = Shown();
        Step(1200);
        Assert.Equal(first, Shown());
        World.Tap(new(World.Ui.ScreenSize * 0.04f, 0));
        Assert.Equal(3, new HashSet<string?> { null, first, Shown() }.Count);
        View.skipButton.Get<Button>()!.Click();
        Assert.Null(Shown());
    }
}
