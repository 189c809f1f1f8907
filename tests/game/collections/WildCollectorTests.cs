using Tests.Game.City;

namespace Tests.Game.Collections;

/// <summary>Taps and drags at random on the pages that show the player's items. No item may get lost.</summary>
public sealed class WildCollectorTests() : CityGameTest(SampleProgress.Middle)
{
    const int Deeds = 130;

    readonly Random chance = new(7);

    static GalleryData Gallery => DataContainers.Get<RuntimeGalleryScriptable>().Data.playerGalleryData!;

    static RuntimeCollectionScriptableData Collections => DataContainers.Get<RuntimeCollectionsScriptable>().PlayerData;

    Vector2 Anywhere => new Vector2(chance.NextSingle(), chance.NextSingle()) * World.Ui.ScreenSize;

    void Act()
    {
        var from = Anywhere;
        World.Input.Add(new InputEvent(InputKind.PointerDown, from));
        if (chance.Next(2) == 0)
        {
            var to = Anywhere;
            for (var step = 1; step <= 12; step++)
            {
                World.Input.Add(new InputEvent(InputKind.PointerMove, Vector2.Lerp(from, to, step / 12f)));
                Step(2);
            }
            from = to;
        }
        World.Input.Add(new InputEvent(InputKind.PointerUp, from));
        RunSteps(chance.Next(4, 60));
    }

    void GoHome()
    {
        RunSteps(200);
        for (var times = 0; !IsCityFree; times++)
        {
            Assert.True(times < 12, $"locked at {Pages.currentPage} {Pages.GetCurrentPopup()}");
            GoBack();
            RunSteps(120);
            if (Pages.GetCurrentPopup() == GalleryPages.PopupCancel)
                World.Scenes.Find<GalleryEditMenu>()!.ConfirmCancel();
        }
        var input = DataContainers.Get<RuntimeInputStateScriptable>().Data;
        Assert.False(input.lockInputs || input.lockCameraInputs);
    }

    static string[] Owned() =>
        [.. Player.playerInventory.itemsData.Concat(Gallery.rooms.SelectMany(static room => room.itemsData).Select(static placed => placed.itemData))
            .Select(static item => item.playerItemId).Order(StringComparer.Ordinal)];

    static int Given() => Collections.collectionsSaveData.Sum(static save => save.placedItemsSlot.Length + 5 * save.timesCompleted);

    [Fact]
    public void No_find_is_lost_and_the_way_back_works()
    {
        Start();
        WaitForCityAndClosePopups();
        var (owned, given) = (Owned(), Given());
        Assert.NotEmpty(owned);

        foreach (var feature in (string[])["gallery", "collections", "album"])
        {
            for (var actionNumber = 0; actionNumber < Deeds; actionNumber++)
            {
                // opens the page again if random taps have led back to the city
                if (IsCityFree)
                    Open(feature);
                else if (feature == "gallery" && Pages.currentPage == GalleryPages.Visualization && chance.Next(3) == 0)
                    Send(new TriggerChangePage(GalleryPages.Edit));
                Act();
            }
            GoHome();
        }
        var ownedItems = Owned();
        Assert.Equal(ownedItems.Distinct().Count(), ownedItems.Length);
        Assert.Equal(Given() - given, owned.Except(ownedItems).Count());
        Assert.DoesNotContain(nameof(TriggerPlayerDisconnected), questions);
    }

    void Open(string feature)
    {
        if (feature == "album")
            Send(new TriggerChangePage(CollectionPages.Catalog));
        else
            HelperCity.GoDirectlyTo(feature == "gallery" ? BuildingType.GALLERY : BuildingType.COLLECTION, true, true);
        RunSteps(400);
    }
}
