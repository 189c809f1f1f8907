namespace Vantor;

/// <summary>A doll's house of all rooms, those of collections and those of the gallery, each complete.</summary>
sealed class AllRooms : Component
{
    const int Columns = 5;
    const float Width = 14, Height = 7.4f, Distance = 330, FieldOfView = 6.6f;

    public static void Build()
    {
        SampleCity.UseWithoutPlayer();
        SampleGallery.UseWithoutGallery();
        CollectionRooms.Register(World.Current.Assets);
        GalleryRooms.Register(World.Current.Assets);
        var home = new SceneObject("house");
        // the light reaches into all of them from the front
        home.Add<Air>(static air => air.Lighting = Lighting.Day with { SunDirection = Vector3.Normalize(new(-0.2f, 0.16f, 1)), HazeFrom = 2000, HazeTo = 4000 });
        var eye = new SceneObject("camera", home) { LocalPosition = new((Columns - 1) * Width / 2, -1.5f * Height, Distance), LocalRotation = Maths.LookAlong(-Vector3.UnitZ) };
        eye.Add<VirtualCamera>(static camera =>
        {
            camera.FieldOfView = FieldOfView;
            camera.Near = Distance - 40;
            camera.Far = Distance + 40;
            camera.Priority = 100;
        });
        home.Add<AllRooms>();
    }

    protected override void OnStarted() => Furnish().Forget();

    async Task Furnish()
    {
        var place = 0;
        foreach (var collection in Containers.Get<SettingsCollectionsScriptable>().Data.collections)
        {
            var home = new SceneObject("place", Object);
            new SceneObject("backdrop", home).Add<ModelView>(view => view.ModelName = $"backdrop_{collection.rarity}".ToLowerInvariant());
            var room = (await World.Assets.Instantiate(CollectionRooms.AddressOf(collection.collectionId), home))!.Get<Collection3DView>()!;
            await room.LoadAllCollectionItems(new(collection, new() { collectionId = collection.collectionId, timesCompleted = 1 }, null, 0));
            room.ActiveAllItems(true);
            room.ShowAllItems();
            room.ShowAllItemsState();
            room.life.Wake();
            PutAway(home, place++);
        }
        foreach (var rules in Containers.Get<SettingsGalleryScriptable>().Data.rooms)
        {
            var home = new SceneObject("place", Object);
            var room = (await World.Assets.Instantiate(GalleryRooms.AddressOf(rules.prefabId), home))!.Get<GalleryRoomView>()!;
            await room.Initialize(rules.roomNumber);
            room.SkinSpawner.TryEnableLights(false);
            PutAway(home, place++);
        }
    }

    /// <summary>Rooms are built where the world begins, and take their place in the house when they stand.</summary>
    static void PutAway(SceneObject room, int place) => room.LocalPosition = new(place % Columns * Width, -(place / Columns) * Height, 0);
}
