using Tests.Game.City;

namespace Tests.Game.Collections;

public sealed class NewCollectionTests : WorldTest
{
    static GlobalCollectionUnlockedView PopupView => World.Current.Scenes.Find<GlobalCollectionUnlockedView>()!;

    static void ReportNewItems(params string[] itemConfigIds) => EventManager.Instance.DispatchEvent(
        new OnNewItemsInInventory([.. itemConfigIds.Select(static kind => GameData.Items.CreateRuntimeItemById(kind))]));

    /// <summary>Returns the id of the collection in the popup, or null if the popup is closed.</summary>
    string? GetShownCollection()
    {
        // waits until the popup has opened or closed, and accepts taps
        StepWorld(60);
        return PopupView.groupTransition.hasEntered ? PopupView.collectionData!.collectionId : null;
    }

    string? ShowNextCollection()
    {
        GlobalCollectionUnlockedView.Continue();
        return GetShownCollection();
    }

    [Fact]
    public void New_collections_are_announced_one_at_a_time_with_their_first_item()
    {
        FeatureLoader.AddAllFeatures(World);
        GlobalCollectionUnlockedView.Build(Canvas.Create("layer").Object);

        // the player already has another item of this collection
        GameData.Catalog.FillRuntimeData([new() { itemConfigId = "claw_hammer" }], collectedRewards: null, GameData.Items);

        // so the next item of the collection opens no popup
        ReportNewItems("big_wrench");
        Assert.Null(GetShownCollection());

        // after an auction that ended while the player was away, the popup must wait until the player has seen its items
        var gameplay = GameData.Gameplay;
        gameplay.hasUnreadItemArrival = true;
        ReportNewItems("acoustic_guitar", "snare_drum", "top_hat");
        Assert.Null(GetShownCollection());

        // the guitar and the drum belong to the same collection, which is announced once
        gameplay.hasUnreadItemArrival = false;
        Assert.Equal("garage_band", GetShownCollection());

        // the popup shows all five items of the collection
        Assert.Equal(5, PopupView.ItemCards.Count);

        // the popup must also catch taps near the edge of the screen
        var pointNearEdge = World.Ui.ScreenSizeInPixels * 0.04f;
        Assert.Same(PopupView, World.Ui.Input.FindElementAt(pointNearEdge)?.GetInParents<GlobalCollectionUnlockedView>());

        // the top hat belongs to the opera night. The knights' hall, which is found meanwhile, follows at the end
        ReportNewItems("knight_helmet", "snare_drum");
        Assert.Equal("opera_night", ShowNextCollection());
        Assert.Equal("knights_hall", ShowNextCollection());
        Assert.Null(ShowNextCollection());
        Assert.False(RuntimeCollectionScriptableData.globalCollectionPageIsOpen);

        // these items belong to several new collections. The first popup must still be open after 20 seconds
        ReportNewItems("teddy_bear", "alarm_clock", "garden_gnome", "desk_stapler", "soccer_ball");
        var firstCollection = GetShownCollection();
        Assert.NotNull(firstCollection);
        StepWorld(1200);
        Assert.Equal(firstCollection, GetShownCollection());

        // the player has seen several of these popups now, so a tap anywhere leads to the next collection
        World.Tap(new(pointNearEdge, 0));
        var nextCollection = GetShownCollection();
        Assert.NotNull(nextCollection);
        Assert.NotEqual(firstCollection, nextCollection);

        // more collections are waiting, but the player skips them
        PopupView.skipButton.Get<Button>()!.Click();
        Assert.Null(GetShownCollection());
    }
}
