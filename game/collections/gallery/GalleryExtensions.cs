namespace Vantor.RuntimeData;

/// <summary>What the client lets a gallery do beyond counting: be liked, compared with the storage, saved and walked through.</summary>
public static class GalleryExtensions
{
    const string GALLERY_NOTIFICATION_DISMISSED_ITEMS = "gallery_notification_dismissed_items";

    /// <summary>An empty gallery gets fewer likes than this, any other fewer than the second for each of its items.</summary>
    const int LikesOfEmpty = 10, LikesForItem = 100;

    extension(GalleryData gallery)
    {
        /// <summary>Links a gallery that the server has sent, and counts it.</summary>
        public void Initialize(SettingsGalleryScriptable settings, DatabaseItemsScriptable items)
        {
            gallery.Link(settings.Data, items);
            gallery.UpdateNetworth();
            gallery.CalculateRandomLikes();
        }

        public void CalculateRandomLikes() =>
            gallery.likesCount = gallery.IsEmpty ? MyRandom.Range(0, LikesOfEmpty) : MyRandom.Range(0, LikesForItem) * gallery.ItemsCount;

        public void SetLike(bool hasLiked)
        {
            if (gallery.hasLiked == hasLiked)
                return;
            gallery.hasLiked = hasLiked;
            gallery.likesCount += hasLiked ? 1 : -1;
            var session = Containers.Get<RuntimeGalleryScriptable>().Data.gallerySessionData;
            if (hasLiked)
                session.AddLike();
            else
                session.RemoveLike();
        }

        /// <summary>Whether the storage holds something that would look better here.</summary>
        /// <param name="itemName">The id of the first such item.</param>
        /// <param name="seen">Ids of items that don't count.</param>
        public bool CheckItemWithMoreNetworth(PlayerInventoryData inventory, out string itemName, List<string>? seen = null)
        {
            itemName = "";
            var dismissed = PlayerPrefs.GetObject<List<string>>(GALLERY_NOTIFICATION_DISMISSED_ITEMS, []);
            var rooms = gallery.rooms.FindAll(static room => room.bought);
            var least = rooms.Count == 0 ? long.MaxValue : gallery.HasSpace ? long.MinValue : rooms.Min(room => room.GetSmallestAmountNWItem(gallery.nwBenefit));
            var better = rooms.Count == 0 ? null : inventory.itemsData.Find(item => item.state == ItemState.NORMAL && item.Kind.itemType == ItemType.NORMAL
                && !dismissed.Contains(item.playerItemId) && seen?.Contains(item.playerItemId) != true && GalleryData.IsItemAllowed(item) && rooms[0].CalculateItemNetworth(item, gallery.nwBenefit) > least);
            itemName = better?.playerItemId ?? "";
            return better is not null;
        }

        /// <summary>Of what the player owns now, nothing is proposed any more.</summary>
        public void DismissItemWithMoreNetworth(PlayerInventoryData inventory) =>
            PlayerPrefs.SetObject<List<string>>(GALLERY_NOTIFICATION_DISMISSED_ITEMS, [.. inventory.GetItems(ItemState.NORMAL).Select(static item => item.playerItemId)]);

        /// <summary>Shows the current room to everybody as it is furnished now.</summary>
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
