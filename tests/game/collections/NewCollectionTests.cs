using Tests.Game.City;

namespace Tests.Game.Collections;

public sealed class NewCollectionTests : WorldTest
{
    static GlobalCollectionUnlockedView PopupView => World.Current.Scenes.Find<GlobalCollectionUnlockedView>()!;

    static void ReportNewItems(params string[] itemConfigIds) => EventManager.Instance.DispatchEvent(
        new OnNewItemsInInventory([.. itemConfigIds.Select(static kind => GameData.Items.CreateRuntimeItemById(kind))]));

    /// <summary>Near the lower left corner of the screen.</summary>
    Vector2 PointNearCorner => World.Ui.ScreenSizeInPixels * 0.04f;

    /// <summary>Waits until the popup has opened or closed, and returns the id of the collection that it shows. Null if it is closed.</summary>
    string? WaitForShownCollection()
    {
        StepWorld(60);
        return PopupView.groupTransition.hasEntered ? PopupView.collectionData!.collectionId : null;
    }

    string? ShowNextCollection()
    {
        GlobalCollectionUnlockedView.Continue();
        return WaitForShownCollection();
    }

    [Fact]
    public void New_collections_are_announced_one_at_a_time_with_their_first_item()
    {
        FeatureLoader.AddAllFeatures(World);
        GlobalCollectionUnlockedView.Build(Canvas.Create("layer").Object);

        // the player already has a hammer, so the wrench, which belongs to the same collection, must open no popup
        GameData.Catalog.FillRuntimeData([new() { itemConfigId = "claw_hammer" }], collectedRewards: null, GameData.Items);
        ReportNewItems("big_wrench");
        Assert.Null(WaitForShownCollection());

        // after an auction that ended while the player was away, the popup must wait until the player has seen its items
        GameData.Gameplay.hasUnreadItemArrival = true;
        ReportNewItems("acoustic_guitar", "snare_drum", "top_hat");
        Assert.Null(WaitForShownCollection());
        GameData.Gameplay.hasUnreadItemArrival = false;

        // the guitar and the drum belong to the same collection, which must be announced once, with its five items
        Assert.Equal("garage_band", WaitForShownCollection());
        Assert.Equal(5, PopupView.ItemCards.Count);

        // the popup must also catch taps near the edge of the screen
        Assert.Same(PopupView, World.Ui.Input.FindElementAt(PointNearCorner)?.GetInParents<GlobalCollectionUnlockedView>());

        // the player finds a knight's helmet; its collection must follow at the end, after that of the top hat
        ReportNewItems("knight_helmet", "snare_drum");
        Assert.Equal("opera_night", ShowNextCollection());
        Assert.Equal("knights_hall", ShowNextCollection());
        Assert.Null(ShowNextCollection());
        Assert.False(RuntimeCollectionScriptableData.globalCollectionPageIsOpen);

        // the player knows these popups now, so a tap anywhere must be enough to go on
        AssertPopupStaysOpenUntilTapAnywhere();

        // more collections are waiting, but the player skips them
        PopupView.skipButton.Get<Button>()!.Click();
        Assert.Null(WaitForShownCollection());
    }

    /// <summary>Announces several new collections, and checks that the first one is shown until the player taps beside the button.</summary>
    void AssertPopupStaysOpenUntilTapAnywhere()
    {
        ReportNewItems("teddy_bear", "alarm_clock", "garden_gnome", "desk_stapler", "soccer_ball");
        var firstCollection = WaitForShownCollection();
        Assert.NotNull(firstCollection);
        StepWorld(20 * GameTime.StepsPerSecond);
        Assert.Equal(firstCollection, WaitForShownCollection());

        World.TapAt(PointNearCorner);
        var nextCollection = WaitForShownCollection();
        Assert.NotNull(nextCollection);
        Assert.NotEqual(firstCollection, nextCollection);
    }
}
