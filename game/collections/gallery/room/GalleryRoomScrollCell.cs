namespace Vantor;

/// <summary>A cell of the row of gallery rooms, which holds the model of one room.</summary>
public class GalleryRoomScrollCell : ObjectScrollCell<GalleryRoomData, GalleryRoomScrollCell, ContextGalleryRoomScroll>
{
    public SceneObject roomParent = null!;

    AddressableInstanceAsset? roomAddressableInstance;

    /// <summary>The room; null until it is loaded.</summary>
    public GalleryRoomView? galleryRoomView { get; private set; }

    public GallerySkinSpawner? skinSpawner => galleryRoomView?.SkinSpawner;

    /// <summary>Completes when the room that was requested last is loaded.</summary>
    public Task RoomLoadingTask { get; private set; } = Task.CompletedTask;

    public override Task FillCell(GalleryRoomData item) => RoomLoadingTask = InstantiateGalleryRoom(item);

    /// <summary>Loads a room with its items and skins into the cell.</summary>
    async Task InstantiateGalleryRoom(GalleryRoomData room)
    {
        // removes the room that the cell has shown until now
        Release();

        var requestedRoom = new AddressableInstanceAsset(GetAddress(room), roomParent);
        roomAddressableInstance = requestedRoom;
        var roomObject = await requestedRoom.Load();
        if (roomObject?.Get<GalleryRoomView>() is not { } view)
            return;

        await view.Initialize(room.roomNumber);

        // the cell may have received another room meanwhile
        var isStillRequested = requestedRoom == roomAddressableInstance && !view.IsDestroyed;
        if (isStillRequested)
            galleryRoomView = view;
    }

    static string GetAddress(GalleryRoomData room)
    {
        var settings = GameData.Get<SettingsGalleryScriptable>().Data.GetRoom(room.roomNumber);
        return GalleryRoomFactory.GetRoomAssetAddress(settings?.prefabId ?? "");
    }

    /// <summary>Removes the room from the cell.</summary>
    public void Release()
    {
        roomAddressableInstance?.Release();
        roomAddressableInstance = null;
        galleryRoomView = null;
    }

    protected override void OnDestroyed() => Release();
}
