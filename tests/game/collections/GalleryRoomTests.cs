using Vantor.GalleryGrid;

namespace Tests.Game.Collections;

/// <summary>Tests the grid on which items stand in the rooms of a gallery.</summary>
public sealed class GalleryRoomTests : WorldTest
{
    SceneObject AddBox(SceneObject? parent, Vector3 size) => new SceneObject("box", parent).Add<BoxCollider>(box => box.Size = size).Object;

    ItemGridObject AddItem(SceneObject room, float width, float depth = 0.7f)
    {
        var box = AddBox(room, new(width, 1, depth));
        return new(box, box.Get<BoxCollider>()!, box.Add<ItemView>(), room);
    }

    [Theory]
    [InlineData(0.7f, -1, 1)]
    [InlineData(0.45f, 0, 1)]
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
        var room = new SceneObject("room");
        var plate = AddBox(room, new(1.9f, 2, 1.9f));
        var space = new SpaceGridObject(plate, plate.Get<BoxCollider>()!, room);
        Assert.Equal(-3, space.gridRange.minCellX);
        Assert.Equal(3, space.gridRange.maxCellX);
        var grid = room.Add<GridDrawer>(drawer => drawer.gridHolder = new("grid", room));
        grid.SpawnGridForSpace(space);
        var first = AddItem(room, 0.7f);
        var second = AddItem(room, 0.7f);
        Assert.False(space.DoesItemFit(AddItem(room, 2)));
        foreach (var item in (ItemGridObject[])[first, second])
        {
            item.SetPosition(new(9, 0, 0), space, clampToLimits: true, isWorld: true, isInitialPosition: true);
            item.UpdateGridRange();
            grid.DeselectItem(item, space);
        }

        Assert.Equal(3, first.gridRange.maxCellX);
        Assert.True(grid.IsGridValid());
        first.SetPosition(new(0.5f, 0, 0), space, true, true, isInitialPosition: false);
        first.UpdateGridRange();
        grid.UpdateGrid(first, space, false, false);
        Assert.False(grid.IsGridValid());
        grid.DeleteItem(second);
        grid.UpdateGrid(first, space, false, false);
        Assert.True(grid.IsGridValid());
    }

    [Fact]
    public void Gallery_room_has_space_for_every_item_and_for_all_its_slots()
    {
        FeatureLoader.AddAllFeatures(World);
        SampleGallery.EnsureGalleryIsSelected();
        LoadScene(GalleryPageNames.SceneName);
        var view = World.Scenes.Find<GalleryView>()!;
        RunUntil(() => view.GetCurrentRoomView() is not null);
        var room = view.GetCurrentRoomView()!;
        List<string> tooLarge = [];
        var sizes = new List<(int Size, Vector3 Room)>();
        foreach (var kind in GameData.Items.items.Where(static item => !item.Data.IsFrame() && ModelLibrary.Shared.ContainsModel(item.Data.id)))
        {
            var item = GameData.Items.CreateRuntimeItemById(kind.Data.id);
            item.playerItemId = kind.Data.id;
            var spawned = room.SpawnItem(item, spawnInvisible: true);
            RunUntil(() => spawned.IsCompleted);
            var grid = room.itemGridObjects[spawned.Result!];
            sizes.Add((kind.Data.size, grid.gridSize));
            if (!room.DoesItemFitGallery(grid))
                tooLarge.Add(kind.Data.id);
            room.DeleteItem(spawned.Result!);
        }

        Assert.Empty(tooLarge);
        var middle = sizes.OrderBy(static entry => entry.Size).ElementAt(sizes.Count / 2).Room;
        var placeCount = room.spaceGridObjects.Values.Sum(space => (int)(space.gridSize.X / middle.X) * (int)(space.gridSize.Z / middle.Z));
        Assert.True(placeCount >= GameData.Get<SettingsGalleryScriptable>().Data.rooms.Max(static galleryRoom => galleryRoom.slotSize),
            $"{placeCount} places for items of the size {middle}");
    }

    [Fact]
    public void Default_visited_city_has_correct_gallery_net_worth_and_item_counts()
    {
        var gallery = GameData.Get<SettingsDefaultCityVisitScriptable>().Data.playerGallery;
        gallery.LinkToSettings(GameData.Get<SettingsGalleryScriptable>().Data, GameData.Items);
        Assert.Equal(gallery.rooms.Select(static room => room.roomNetworth), gallery.rooms.Select(static room => room.CalculateNetworth()));
        Assert.All(gallery.rooms, static room => Assert.InRange(room.itemsData.Count, 1, room.SlotSize));
    }

    void LoadScene(string scene)
    {
        var load = World.Scenes.Load(scene);
        RunUntil(() => load.IsDone);
    }
}
