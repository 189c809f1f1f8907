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

        var gallery = CreateGallery();
        gallery.galleryType = GalleryType.Edit;
        galleries.playerGalleryData = gallery;
        galleries.SetSelectedGallery(gallery);

        // the calculated net worth counts as saved. Otherwise the pages would show it as an unsaved change
        gallery.rooms.ForEach(static room => room.roomNetworth = room.lastCalculatedNetworth);
    }

    /// <summary>Creates a gallery with all rooms, each completely filled. The items are the same every time.</summary>
    public static GalleryData CreateGallery()
    {
        var positionsFile = Path.Combine(ContentFolder.GetSubfolderPath("server"), "galleries.json");
        var positionsByRoom = GameJson.Deserialize<GalleryPosition[][]>(File.ReadAllText(positionsFile))!;
        var remainingItems = GetShuffledItemTypes();
        var gallery = new GalleryData { userName = GameData.Player.playerInfo.username };
        foreach (var roomSettings in GameData.Get<SettingsGalleryScriptable>().Data.rooms)
        {
            // if there are more rooms than lists of positions, the lists repeat
            var positions = positionsByRoom[(roomSettings.roomNumber - 1) % positionsByRoom.Length];
            gallery.rooms.Add(CreateRoom(roomSettings.roomNumber, positions, remainingItems));
        }

        return gallery;
    }

    /// <summary>Returns all types of items that have a model, in random order. Vehicle frames and their parts are left out.</summary>
    static List<SettingsItemScriptable> GetShuffledItemTypes()
    {
        var itemTypes = GameData.Items.items
            .Where(static item => !item.Data.IsFrame() && !item.Data.IsFramePart() && ModelLibrary.Shared.ContainsModel(item.Data.id)).ToArray();
        new Random(4).Shuffle(itemTypes);
        return [.. itemTypes];
    }

    /// <summary>Creates a room with the largest remaining item that fits at each position, and removes these items from the list.</summary>
    static GalleryRoomData CreateRoom(int roomNumber, GalleryPosition[] positions, List<SettingsItemScriptable> remainingItems)
    {
        var room = new GalleryRoomData { roomNumber = roomNumber, bought = true };
        foreach (var position in positions)
        {
            var itemType = remainingItems.Where(item => item.Data.size <= position.size).MaxBy(static item => item.Data.size)!;
            remainingItems.Remove(itemType);
            var item = GameData.Items.CreateRuntimeItemById(itemType.Data.id);
            item.playerItemId = $"sample_{roomNumber}_{room.itemsData.Count}";
            room.itemsData.Add(new() { itemData = item, itemPosition = new(position.x, position.y, position.z), itemRotation = position.turn });
        }

        return room;
    }

    sealed class GalleryPosition
    {
        public float x = 0, y = 0, z = 0, turn = 0;
        public int size = 0;
    }
}
