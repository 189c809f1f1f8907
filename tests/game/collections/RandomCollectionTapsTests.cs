using Tests.Game.City;

namespace Tests.Game.Collections;

/// <summary>Taps and drags at random on the pages that show the player's items. No item may get lost.</summary>
public sealed class RandomCollectionTapsTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    const int ActionCount = 130;

    readonly Random random = new(7);

    static GalleryData Gallery => GameData.Galleries.playerGalleryData!;

    static RuntimeCollectionScriptableData Collections => GameData.Get<RuntimeCollectionsScriptable>().PlayerData;

    Vector2 RandomPosition => new Vector2(random.NextSingle(), random.NextSingle()) * World.Ui.ScreenSizeInPixels;

    /// <summary>Taps or drags at a random position.</summary>
    void PerformRandomAction()
    {
        var start = RandomPosition;
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, start));

        var isDrag = random.Next(2) == 0;
        var end = isDrag ? RandomPosition : start;
        if (isDrag)
        {
            const int MoveCount = 12;
            for (var move = 1; move <= MoveCount; move++)
            {
                World.Input.AddEvent(new InputEvent(InputKind.PointerMove, Vector2.Lerp(start, end, move / (float)MoveCount)));
                StepWorld(2);
            }
        }

        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, end));
        RunSteps(random.Next(4, 60));
    }

    /// <summary>Waits until the last action has taken effect, and presses the back key until the player is in the city. Fails if the game is locked.</summary>
    void ReturnToCity()
    {
        RunSteps(200);
        for (var times = 0; !IsCityIdle; times++)
        {
            Assert.True(times < 12, $"locked at {Pages.currentPage} {Pages.GetCurrentPopup()}");
            GoBack();
            RunSeconds(2);

            // this popup asks whether to discard the changes to the gallery
            if (Pages.IsTopPopup(GalleryPageNames.CancelPopup))
                World.Scenes.Find<GalleryEditMenu>()!.ConfirmCancel();
        }

        // the player must be able to tap the city, and to move the camera
        var input = GameData.InputState;
        Assert.False(input.lockInputs || input.lockCameraInputs);
    }

    /// <summary>Returns the ids of all items in the storage and in the gallery.</summary>
    static string[] GetOwnedItemIds()
    {
        var galleryItems = Gallery.rooms.SelectMany(static room => room.itemsData).Select(static placed => placed.itemData);
        var ownedItems = Player.playerInventory.itemsData.Concat(galleryItems);
        return [.. ownedItems.Select(static item => item.playerItemId).Order(StringComparer.Ordinal)];
    }

    /// <summary>Returns how many items the player has placed in collections. Each collection has five slots.</summary>
    static int CountPlacedItems() => Collections.collectionsSaveData.Sum(static save => save.placedItemsSlot.Length + 5 * save.timesCompleted);

    [Fact]
    public void No_item_is_lost_after_random_taps_on_gallery_collections_and_album()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var ownedBefore = GetOwnedItemIds();
        var placedBefore = CountPlacedItems();
        Assert.NotEmpty(ownedBefore);

        foreach (var feature in (string[])["gallery", "collections", "album"])
        {
            for (var actionNumber = 0; actionNumber < ActionCount; actionNumber++)
            {
                var canEditRoom = feature == "gallery" && Pages.currentPage == GalleryPageNames.OwnGallery;

                // opens the page again if random taps have led back to the city
                if (IsCityIdle)
                    OpenItemPage(feature);
                else if (canEditRoom && random.Next(3) == 0)
                    Send(new TriggerChangePage(GalleryPageNames.RoomEditing));
                PerformRandomAction();
            }

            ReturnToCity();
        }

        AssertNoItemIsLost(ownedBefore, placedBefore);

        // the game must not have reported a lost connection
        Assert.DoesNotContain(nameof(TriggerPlayerDisconnected), askedQuestions);
    }

    static void AssertNoItemIsLost(string[] ownedBefore, int placedBefore)
    {
        // no item may exist twice
        var ownedAfter = GetOwnedItemIds();
        Assert.Equal(ownedAfter.Distinct().Count(), ownedAfter.Length);

        // only items that were placed in collections may be gone
        var goneCount = ownedBefore.Except(ownedAfter).Count();
        var newlyPlacedCount = CountPlacedItems() - placedBefore;
        Assert.Equal(newlyPlacedCount, goneCount);
    }

    void OpenItemPage(string feature)
    {
        if (feature == "album")
            Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
        else
            EnterBuilding(feature == "gallery" ? BuildingType.GALLERY : BuildingType.COLLECTION);
        RunSteps(400);
    }
}
