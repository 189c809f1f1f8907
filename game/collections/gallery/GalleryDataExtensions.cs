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

        public void CalculateRandomLikes() =>
            gallery.likesCount = gallery.IsEmpty ? MyRandom.Range(0, MaxLikesWhenEmpty) : MyRandom.Range(0, MaxLikesPerItem) * gallery.ItemsCount;

        public void SetLike(bool hasLiked)
        {
            if (gallery.hasLiked == hasLiked)
                return;

            gallery.hasLiked = hasLiked;
            gallery.likesCount += hasLiked ? 1 : -1;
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
        /// <param name="itemName">The id of the first such item, or an empty string.</param>
        /// <param name="ignoredItemIds">The ids of items that the search ignores.</param>
        public bool CheckItemWithMoreNetworth(PlayerInventoryData inventory, out string itemName, List<string>? ignoredItemIds = null)
        {
            itemName = "";
            var dismissed = PlayerPrefs.GetObject<List<string>>(GALLERY_NOTIFICATION_DISMISSED_ITEMS, []);
            var rooms = gallery.rooms.FindAll(static room => room.bought);
            var minNetworth = rooms.Count == 0 ? long.MaxValue : gallery.HasSpace ? long.MinValue
                : rooms.Min(room => room.GetSmallestAmountNWItem(gallery.nwBenefit));
            var betterItem = rooms.Count == 0 ? null
                : inventory.itemsData.Find(item => GalleryData.CanShowItem(item)
                    && !dismissed.Contains(item.playerItemId) && ignoredItemIds?.Contains(item.playerItemId) != true
                    && rooms[0].CalculateItemNetworth(item, gallery.nwBenefit) > minNetworth);
            itemName = betterItem?.playerItemId ?? "";
            return betterItem is not null;
        }

        /// <summary>Makes later calls of CheckItemWithMoreNetworth ignore all clean, undamaged items that are in the storage now.</summary>
        public void DismissItemWithMoreNetworth(PlayerInventoryData inventory) =>
            PlayerPrefs.SetObject<List<string>>(GALLERY_NOTIFICATION_DISMISSED_ITEMS,
                [.. inventory.GetItems(ItemState.NORMAL).Select(static item => item.playerItemId)]);

        /// <summary>Saves the items of the current room, so that other players can see them.</summary>
        public async Task<GalleryResponse> Save()
        {
            var room = gallery.GetCurrentRoom() ?? throw new InvalidOperationException($"there is no room {gallery.currentRoomNumber}");
            var answer = (await GalleryRequests.UpdateGallery(gallery.playerBuildingId, room.itemsData, room.roomNumber)).Result
                ?? throw new InvalidOperationException("the gallery wasn't saved");
            room.roomNetworth = answer.playerGallery?.GetRoom(room.roomNumber)?.roomNetworth ?? room.roomNetworth;
            gallery.SaveNetworth();
            Send(new OnGallerySaved());
            return answer;
        }

        public async Task LoadGalleryScene()
        {
            if (await SceneLoader.CreateGalleryScene(gallery.GetGalleryScenarioId()) is { IsLoaded: true } scene)
                World.Current.Scenes.Active = scene;
        }

        public Task UnloadGalleryScene() => SceneLoader.UnloadScene(gallery.GetGalleryScenarioId());
    }
}
