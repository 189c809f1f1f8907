namespace Vantor.RuntimeData;

/// <summary>Operations on a gallery that only the client needs, such as counting likes, saving a room and loading the gallery's scene.</summary>
public static class GalleryDataExtensions
{
    const string GALLERY_NOTIFICATION_DISMISSED_ITEMS = "gallery_notification_dismissed_items";

    /// <summary>The random number of likes of an empty gallery is lower than this.</summary>
    const int MaxLikesWhenEmpty = 10;

    /// <summary>The random number of likes for each item in a gallery is lower than this.</summary>
    const int MaxLikesPerItem = 100;

    extension(GalleryData gallery)
    {
        /// <summary>Links a gallery from the server with the settings, and calculates its net worth and likes.</summary>
        public void LinkToSettingsAndUpdateNetworth(SettingsGalleryScriptable settings, DatabaseItemsScriptable items)
        {
            gallery.LinkToSettings(settings.Data, items);
            gallery.UpdateNetworth();
            gallery.CalculateRandomLikes();
        }

        /// <summary>Sets a random number of likes, which grows with the number of items in the gallery.</summary>
        public void CalculateRandomLikes()
        {
            if (gallery.IsEmpty)
                gallery.likesCount = MyRandom.Range(0, MaxLikesWhenEmpty);
            else
                gallery.likesCount = MyRandom.Range(0, MaxLikesPerItem) * gallery.ItemsCount;
        }

        /// <summary>Stores whether the player likes the gallery, and updates the number of its likes.</summary>
        public void SetLike(bool hasLiked)
        {
            if (gallery.hasLiked == hasLiked)
                return;

            gallery.hasLiked = hasLiked;
            gallery.likesCount += hasLiked ? 1 : -1;

            // analytics also count the likes that the player gives
            var session = GameData.Galleries.gallerySessionData;
            if (hasLiked)
                session.AddLike();
            else
                session.RemoveLike();
        }

        /// <summary>Returns whether an item can be placed in a gallery. Dirty and broken items can't.</summary>
        public static bool CanShowItem(RuntimeItemData item) =>
            item.state == ItemState.NORMAL && item.Definition.itemType == ItemType.NORMAL && GalleryData.IsItemAllowed(item);

        /// <summary>Returns true if an item in the storage would raise the gallery's net worth.</summary>
        /// <param name="playerItemId">The id of the first such item, or an empty string.</param>
        /// <param name="ignoredItemIds">The ids of items that the search ignores.</param>
        public bool CheckItemWithMoreNetworth(PlayerInventoryData inventory, out string playerItemId, List<string>? ignoredItemIds = null)
        {
            var candidates = FindCandidates(inventory, ignoredItemIds ?? []);
            var betterItem = gallery.FindItemThatRaisesNetworth(candidates);
            playerItemId = betterItem?.playerItemId ?? "";
            return betterItem is not null;
        }

        /// <summary>Returns the first item that would raise the gallery's net worth, or null.</summary>
        RuntimeItemData? FindItemThatRaisesNetworth(IEnumerable<RuntimeItemData> items)
        {
            var boughtRooms = gallery.rooms.FindAll(static room => room.bought);
            if (boughtRooms.Count == 0)
                return null;

            // every item raises the net worth if there is space for it
            if (gallery.HasSpace)
                return items.FirstOrDefault();

            // otherwise, it must replace a less valuable one
            var lowestNetworth = boughtRooms.Min(room => room.GetSmallestAmountNWItem(gallery.nwBenefit));

            // an item has the same net worth in all rooms
            var anyRoom = boughtRooms[0];
            return items.FirstOrDefault(item => anyRoom.CalculateItemNetworth(item, gallery.nwBenefit) > lowestNetworth);
        }

        /// <summary>Makes later calls of CheckItemWithMoreNetworth ignore all clean, undamaged items that are in the storage now.</summary>
        public void DismissItemWithMoreNetworth(PlayerInventoryData inventory)
        {
            var itemIds = inventory.GetItems(ItemState.NORMAL).Select(static item => item.playerItemId);
            PlayerPrefs.SetObject<List<string>>(GALLERY_NOTIFICATION_DISMISSED_ITEMS, [.. itemIds]);
        }

        /// <summary>Saves the items of the current room, so that other players can see them.</summary>
        public async Task<GalleryResponse> Save()
        {
            var room = gallery.GetCurrentRoom() ?? throw new InvalidOperationException($"there is no room {gallery.currentRoomNumber}");
            var result = await GalleryRequests.UpdateGallery(gallery.playerBuildingId, room.itemsData, room.roomNumber);
            if (!result.TryGetResponse(out var response))
                throw new InvalidOperationException("the gallery wasn't saved");

            // takes over the net worth that the server has calculated
            if (response.playerGallery?.GetRoom(room.roomNumber) is { } savedRoom)
                room.roomNetworth = savedRoom.roomNetworth;

            gallery.SaveNetworth();
            Send(new OnGallerySaved());
            return response;
        }

        /// <summary>Loads the scene with the gallery's rooms. New objects are then created in this scene.</summary>
        public async Task LoadGalleryScene()
        {
            var scene = await SceneLoader.CreateGalleryScene(gallery.GetGalleryScenarioId());
            if (scene?.IsLoaded == true)
                World.Current.Scenes.Active = scene;
        }

        public Task UnloadGalleryScene() => SceneLoader.UnloadScene(gallery.GetGalleryScenarioId());
    }

    /// <summary>Returns the stored items that a gallery can show. Leaves out the ignored ones, and those that the player has dismissed.</summary>
    static IEnumerable<RuntimeItemData> FindCandidates(PlayerInventoryData inventory, List<string> ignoredItemIds)
    {
        var dismissedItemIds = PlayerPrefs.GetObject<List<string>>(GALLERY_NOTIFICATION_DISMISSED_ITEMS, []);
        List<string> allIgnoredIds = [.. dismissedItemIds, .. ignoredItemIds];
        return inventory.itemsData.Where(item => GalleryData.CanShowItem(item) && !allIgnoredIds.Contains(item.playerItemId));
    }
}
