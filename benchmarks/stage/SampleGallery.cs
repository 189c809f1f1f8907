namespace Vantor;

/// <summary>Provides a furnished gallery for the gallery scene when it is opened on its own.</summary>
public static class SampleGallery
{
    /// <summary>Opens a sample gallery, unless a gallery is selected already.</summary>
    public static void EnsureGalleryIsSelected()
    {
        var galleries = GameData.Galleries;
        if (galleries.selectedGallery is not null)
            return;

        var gallery = galleries.playerGalleryData = CreateGallery();
        gallery.galleryType = GalleryType.Edit;
        galleries.SetSelectedGallery(gallery);
        gallery.rooms.ForEach(static room => room.roomNetworth = room.lastCalculatedNetworth);
    }

    /// <summary>Creates a gallery with all rooms, each completely filled. The items are the same every time.</summary>
    public static GalleryData CreateGallery()
    {
        var database = GameData.Items;
        var random = new Random(4);
        var itemTypes = database.items.Where(static item => !item.Data.IsFrame()
            && !item.Data.IsFramePart() && ModelLibrary.Shared.ContainsModel(item.Data.id)).ToArray();
        random.Shuffle(itemTypes);
        var remainingTypes = itemTypes.ToList();
        var positionsByRoom = GameJson.Deserialize<GalleryPosition[][]>(
            File.ReadAllText(Path.Combine(ContentFolder.GetSubfolderPath("server"), "galleries.json")))!;
        var gallery = new GalleryData { userName = GameData.Player.playerInfo.username };
        foreach (var roomSettings in GameData.Get<SettingsGalleryScriptable>().Data.rooms)
        {
            var room = new GalleryRoomData { roomNumber = roomSettings.roomNumber, bought = true };
            foreach (var position in positionsByRoom[(roomSettings.roomNumber - 1) % positionsByRoom.Length])
            {
                var itemType = remainingTypes.Where(item => item.Data.size <= position.size).MaxBy(static item => item.Data.size)!;
                remainingTypes.Remove(itemType);
                var item = database.CreateRuntimeItemById(itemType.Data.id);
                item.playerItemId = $"sample_{roomSettings.roomNumber}_{room.itemsData.Count}";
                room.itemsData.Add(new() { itemData = item, itemPosition = new(position.x, position.y, position.z), itemRotation = position.turn });
            }

            gallery.rooms.Add(room);
        }

        return gallery;
    }

    sealed class GalleryPosition
    {
        public float x = 0, y = 0, z = 0, turn = 0;
        public int size = 0;
    }
}
