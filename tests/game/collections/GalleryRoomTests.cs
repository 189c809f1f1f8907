using Vantor.GalleryGrid;

namespace Tests.Game.Collections;

/// <summary>Tests the grid on which items stand in the rooms of a gallery.</summary>
public sealed class GalleryRoomTests : WorldTest
{
    static SceneObject AddBox(SceneObject? parent, Vector3 size) => new SceneObject("box", parent).Add<BoxCollider>(box => box.Size = size).Object;

    static ItemGridObject AddItem(SceneObject room, float width, float depth = 0.7f)
    {
        var box = AddBox(room, new(width, 1, depth));
        return new(box, box.Get<BoxCollider>()!, box.Add<ItemView>(), room);
    }

    // a cell is 0.25 metres wide, and cell 0 is in the middle of the room
    [Theory]
    [InlineData(0.7f, -1, 1)]
    [InlineData(0.45f, 0, 1)]
    // the edges of this item lie exactly between two cells, so it covers three cells instead of two
    [InlineData(0.5f, 0, 2)]
    public void Gallery_item_occupies_whole_grid_cells(float itemWidth, int firstCell, int lastCell)
    {
        // puts the room at another position in the scene, which must not change the cells that the item covers
        var item = AddItem(new("room") { LocalPosition = new(14, 0, 0) }, itemWidth);
        Assert.Equal(firstCell, item.gridRange.minCellX);
        Assert.Equal(lastCell, item.gridRange.maxCellX);
    }

    [Fact]
    public void Overlapping_gallery_items_become_invalid_only_after_one_is_moved()
    {
        // a platform of seven cells in each direction; cell 0 is in the middle
        var room = new SceneObject("room");
        var platformBox = AddBox(room, new(1.9f, 2, 1.9f));
        var platform = new SpaceGridObject(platformBox, platformBox.Get<BoxCollider>()!, room);
        Assert.Equal(-3, platform.gridRange.minCellX);
        Assert.Equal(3, platform.gridRange.maxCellX);
        var grid = room.Add<GridDrawer>(drawer => drawer.gridHolder = new("grid", room));
        grid.SpawnGridForSpace(platform);

        // an item that is wider than the platform must not fit
        var wideItem = AddItem(room, width: 2);
        Assert.False(platform.DoesItemFit(wideItem));

        // two items were saved beyond the right edge, so both must be moved to the last cells of the platform
        var first = AddItem(room, width: 0.7f);
        var second = AddItem(room, width: 0.7f);
        PutBeyondRightEdge(first);
        PutBeyondRightEdge(second);
        Assert.Equal(3, first.gridRange.maxCellX);
        Assert.True(grid.IsGridValid());

        // the player moves one of them, but they still overlap
        first.DragTo(new(0.5f, 0, 0), platform);
        first.UpdateGridRange();
        grid.MarkSelectedItem(first, platform);
        Assert.False(grid.IsGridValid());

        // without the other item, nothing overlaps any more
        grid.DeleteItem(second);
        grid.MarkSelectedItem(first, platform);
        Assert.True(grid.IsGridValid());

        void PutBeyondRightEdge(ItemGridObject item)
        {
            item.SetPosition(new(9, 0, 0), platform, clampToLimits: true, isWorld: true, isInitialPosition: true);
            item.UpdateGridRange();
            grid.NoteCoveredCells(item, platform);
        }
    }

    [Fact]
    public void Gallery_room_has_space_for_every_item_and_for_all_its_slots()
    {
        var room = OpenEmptyGalleryRoom();
        var kinds = GameData.Items.items.Select(static settings => settings.Data)
            .Where(static kind => !kind.IsFrame() && ModelLibrary.Shared.ContainsModel(kind.id)).ToList();

        // each kind of item must fit if it is alone in the room
        List<string> tooLargeItems = [];
        Dictionary<string, Vector3> spaceByKind = [];
        foreach (var kind in kinds)
        {
            var item = SpawnItem(room, kind.id);
            var gridObject = room.itemGridObjects[item];
            spaceByKind[kind.id] = gridObject.gridSize;
            if (!room.DoesItemFitGallery(gridObject))
                tooLargeItems.Add(kind.id);
            room.DeleteItem(item);
        }

        Assert.Empty(tooLargeItems);

        var mediumKind = kinds.OrderBy(static kind => kind.size).ElementAt(kinds.Count / 2);
        AssertAllSlotsHaveSpace(room, spaceByKind[mediumKind.id]);
    }

    /// <summary>Checks that the room has space for as many items as the largest room has slots, if each of them needs the given space.</summary>
    static void AssertAllSlotsHaveSpace(GalleryRoomView room, Vector3 spacePerItem)
    {
        var itemCount = 0;
        foreach (var shelf in room.spaceGridObjects.Values)
        {
            var itemsPerRow = (int)(shelf.gridSize.X / spacePerItem.X);
            var rows = (int)(shelf.gridSize.Z / spacePerItem.Z);
            itemCount += itemsPerRow * rows;
        }

        var slotCount = GameData.Get<SettingsGalleryScriptable>().Data.rooms.Max(static galleryRoom => galleryRoom.slotSize);
        Assert.True(itemCount >= slotCount, $"only {itemCount} items of the size {spacePerItem} fit into the room");
    }

    GalleryRoomView OpenEmptyGalleryRoom()
    {
        FeatureLoader.AddAllFeatures(World);
        SampleGallery.EnsureGalleryIsSelected();
        var loading = World.Scenes.Load(GalleryPageNames.SceneName);
        RunUntil(() => loading.IsDone);
        var gallery = World.Scenes.Find<GalleryView>()!;
        RunUntil(() => gallery.GetCurrentRoomView() is not null);
        return gallery.GetCurrentRoomView()!;
    }

    /// <summary>Adds an item of this kind to the room, and waits until its model is there.</summary>
    ItemView SpawnItem(GalleryRoomView room, string itemConfigId)
    {
        var item = GameData.Items.CreateRuntimeItemById(itemConfigId);
        item.playerItemId = itemConfigId;
        var spawning = room.SpawnItem(item, spawnInvisible: true);
        RunUntil(() => spawning.IsCompleted);
        return spawning.Result!;
    }

    [Fact]
    public void Default_visited_city_has_correct_gallery_net_worth_and_item_counts()
    {
        var gallery = GameData.Get<SettingsDefaultCityVisitScriptable>().Data.playerGallery;
        gallery.LinkToSettings(GameData.Get<SettingsGalleryScriptable>().Data, GameData.Items);
        var storedNetworths = gallery.rooms.Select(static room => room.roomNetworth);
        var calculatedNetworths = gallery.rooms.Select(static room => room.CalculateNetworth());
        Assert.Equal(storedNetworths, calculatedNetworths);
        Assert.All(gallery.rooms, static room => Assert.InRange(room.itemsData.Count, 1, room.SlotSize));
    }
}
