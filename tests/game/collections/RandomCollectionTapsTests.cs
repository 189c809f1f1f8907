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

    void PerformRandomAction()
    {
        var from = RandomPosition;
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, from));
        if (random.Next(2) == 0)
        {
            var to = RandomPosition;
            for (var step = 1; step <= 12; step++)
            {
                World.Input.AddEvent(new InputEvent(InputKind.PointerMove, Vector2.Lerp(from, to, step / 12f)));
                StepWorld(2);
            }

            from = to;
        }

        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, from));
        RunSteps(random.Next(4, 60));
    }

    void ReturnToCity()
    {
        RunSteps(200);
        for (var times = 0; !IsCityIdle; times++)
        {
            Assert.True(times < 12, $"locked at {Pages.currentPage} {Pages.GetCurrentPopup()}");
            GoBack();
            RunSeconds(2);
            if (Pages.IsTopPopup(GalleryPageNames.CancelPopup))
                World.Scenes.Find<GalleryEditMenu>()!.ConfirmCancel();
        }

        var input = GameData.InputState;
        Assert.False(input.lockInputs || input.lockCameraInputs);
    }

    static string[] GetOwnedItemIds() =>
        [.. Player.playerInventory.itemsData.Concat(Gallery.rooms.SelectMany(static room => room.itemsData).Select(static placed => placed.itemData))
            .Select(static item => item.playerItemId).Order(StringComparer.Ordinal)];

    static int CountPlacedItems() => Collections.collectionsSaveData.Sum(static save => save.placedItemsSlot.Length + 5 * save.timesCompleted);

    [Fact]
    public void No_item_is_lost_after_random_taps_on_gallery_collections_and_album()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var owned = GetOwnedItemIds();
        var given = CountPlacedItems();
        Assert.NotEmpty(owned);

        foreach (var feature in (string[])["gallery", "collections", "album"])
        {
            for (var actionNumber = 0; actionNumber < ActionCount; actionNumber++)
            {
                // opens the page again if random taps have led back to the city
                if (IsCityIdle)
                    OpenItemPage(feature);
                else if (feature == "gallery" && Pages.currentPage == GalleryPageNames.OwnGallery && random.Next(3) == 0)
                    Send(new TriggerChangePage(GalleryPageNames.RoomEditing));
                PerformRandomAction();
            }

            ReturnToCity();
        }

        var ownedItems = GetOwnedItemIds();
        Assert.Equal(ownedItems.Distinct().Count(), ownedItems.Length);
        Assert.Equal(CountPlacedItems() - given, owned.Except(ownedItems).Count());
        Assert.DoesNotContain(nameof(TriggerPlayerDisconnected), askedQuestions);
    }

    void OpenItemPage(string feature)
    {
        if (feature == "album")
            Send(new TriggerChangePage(CollectionPageNames.CatalogPage));
        else
            HelperCity.GoDirectlyTo(feature == "gallery" ? BuildingType.GALLERY : BuildingType.COLLECTION, true, true);
        RunSteps(400);
    }
}
