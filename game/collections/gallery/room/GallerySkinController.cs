namespace Vantor;

/// <summary>Applies the skins that the player chooses to the current room, and changes the light when the room changes.</summary>
public class GallerySkinController : Component
{
    const SkinType SKIN_TYPE = SkinType.INTERN_GALLERY;
    const float LightingFadeSeconds = 0.35f;

    /// <summary>The seconds in which a new skin replaces the previous one.</summary>
    const float SkinFadeSeconds = 0.3f;

    /// <summary>The seconds after which a picture of the room with its previous skin has been taken, even if the game draws only ten frames a second.</summary>
    const float PictureSeconds = 0.1f;

    public GalleryView view = null!;
    public SkinsMenu skinsMenu = null!;
    public SceneLighting sceneLighting = null!;

    GalleryRoomView? currentRoom;
    bool isEditing;

    /// <summary>The routine that shows the skin which the player has selected last.</summary>
    Routine? skinChange;

    protected override void OnEnabled()
    {
        skinsMenu.OnClose.Add(HandleSkinClosed);
        skinsMenu.OnOpen.Add(HandleSkinOpened);
        skinsMenu.OnPreview.Add(HandleSkinSelected);
        skinsMenu.OnTabChanged.Add(HandleSkinTabChanged);
        view.OnRoomChanged.Add(HandleRoomChanged);
        GalleryRoomView.OnEditModeChanged.Add(HandleEditModeChanged);
    }

    protected override void OnDisabled()
    {
        skinsMenu.OnClose.Remove(HandleSkinClosed);
        skinsMenu.OnOpen.Remove(HandleSkinOpened);
        skinsMenu.OnPreview.Remove(HandleSkinSelected);
        skinsMenu.OnTabChanged.Remove(HandleSkinTabChanged);
        view.OnRoomChanged.Remove(HandleRoomChanged);
        GalleryRoomView.OnEditModeChanged.Remove(HandleEditModeChanged);
    }

    /// <summary>Returns the loaded rooms with the numbers 1 and 2.</summary>
    public static GalleryRoomView[] GetRooms() => [.. World.Current.Scenes.FindAll<GalleryRoomView>().Where(static room => room.roomNumber < 3)];

    void HandleRoomChanged(GalleryRoomView room)
    {
        currentRoom = room;
        SwitchLampsOfAllRooms();
        FadeToRoomLighting();
        ApplySkins(room).Forget();
    }

    /// <summary>Switches on the lamps of the current room, unless it is edited. Switches off those of all other rooms, because few lamps can shine at the same
    /// time.</summary>
    void SwitchLampsOfAllRooms()
    {
        foreach (var cell in view.scrollRooms!.GetCells())
            if (cell.galleryRoomView.NullIfDestroyed() is { } room)
                room.SkinSpawner.SwitchLamps(areOn: room == currentRoom && !isEditing);
    }

    /// <summary>Shows the room's skins, and fills the menu in which the player changes them.</summary>
    async Task ApplySkins(GalleryRoomView room)
    {
        await room.SpawnSkins();
        await skinsMenu.Initialize(SKIN_TYPE, checkTutorial: false, room.GetNumberAsPlacementInfo());
    }

    void HandleSkinOpened()
    {
        view.GoToSkinsCamera();
        currentRoom?.SkinSpawner.EnablePins(true);
    }

    /// <summary>Shows the applied skins again after the menu has closed, because the player may have looked at others.</summary>
    void HandleSkinClosed()
    {
        if (currentRoom is null)
            return;

        currentRoom.SkinSpawner.EnablePins(false);
        StartRoutine(ReturnToRoom(currentRoom));
    }

    /// <summary>Waits until the last preview has faded out, and then moves the view back to the whole room.</summary>
    IEnumerator ReturnToRoom(GalleryRoomView room)
    {
        yield return skinChange;

        // the player may already have opened another page that has moved the camera
        var page = GameData.Pages.currentPage;
        var hasPageMovedCamera = page == GalleryPageNames.RoomSkins || GalleryPageNames.IsEditorPage(page);
        if (!hasPageMovedCamera)
            view.GoToViewCamera();

        // replaces the previews by the skins that the player has really chosen
        if (!room.IsDestroyed)
            yield return room.SpawnSkins();
    }

    /// <summary>Shows the skin that the player has selected in the menu. Without an id, shows the basic look of this part of the room.</summary>
    void HandleSkinSelected((SkinType Type, SkinSubType Place, string? SkinId) skin)
    {
        if (currentRoom is not null)
            skinChange = StartRoutine(FadeToSkin(currentRoom.SkinSpawner, skin.Place, skin.SkinId));
    }

    /// <summary>Covers the room with a picture of its previous look while a part changes, and then lets this picture fade out.</summary>
    IEnumerator FadeToSkin(GallerySkinSpawner spawner, SkinSubType place, string? skinId)
    {
        var previousLook = AddPictureOfRoom();
        try
        {
            // nothing may change before the picture has been taken
            yield return new WaitSeconds(PictureSeconds);
            yield return skinId is null ? spawner.SpawnBasicLook(place) : spawner.Spawn(skinId);
        }
        finally
        {
            if (!previousLook.IsDestroyed)
                FadeOut(previousLook);
        }

        yield return new WaitSeconds(SkinFadeSeconds);
    }

    /// <summary>Adds a picture of the room as it is now. It covers the whole room, but no part of the interface.</summary>
    TextureImage AddPictureOfRoom()
    {
        const int orderBelowInterface = -1;
        var canvas = Canvas.Create("previous look", orderBelowInterface, Object);
        var picture = canvas.Object.AddChild("picture").FillParent();
        var image = picture.Add<TextureImage>();
        image.CatchesTouches = false;

        // takes the picture when the next frame is drawn
        picture.Add<WorldPicture>();
        return image;
    }

    static void FadeOut(TextureImage picture)
    {
        var canvas = picture.Object.Parent!;
        picture.TweenValue(static () => 1f, 0, alpha => picture.Tint = Colour.White.WithAlpha(alpha), SkinFadeSeconds).OnEnd = canvas.Destroy;
    }

    /// <summary>The usual light of the current room, or its light for editing.</summary>
    Lighting CurrentRoomLighting => isEditing ? currentRoom!.roomStyle.LightingWhileEditing : currentRoom!.roomStyle.RoomLighting;

    void HandleSkinTabChanged((SkinType Type, SkinSubType Place) tab) => currentRoom?.SkinSpawner.SelectPin(tab.Place);

    /// <summary>Switches off the lamps and changes the light while the room is edited.</summary>
    void HandleEditModeChanged(bool editing)
    {
        currentRoom?.SkinSpawner.SwitchLamps(areOn: !editing);

        // each change of the page calls this method, even if the editing goes on
        if (isEditing == editing)
            return;

        isEditing = editing;
        FadeToRoomLighting();
    }

    /// <summary>Fades to the light of the current room, or to its light for editing.</summary>
    void FadeToRoomLighting()
    {
        if (currentRoom is null)
            return;

        var previous = sceneLighting.LightingWhileEnabled;
        var next = CurrentRoomLighting;
        World.Tweens.Kill(this);
        this.TweenValue(read: static () => 0, to: 1, write: ShowProgress, seconds: LightingFadeSeconds);

        void ShowProgress(float progress) => sceneLighting.LightingWhileEnabled = next with
        {
            SunColour = Colour.Lerp(previous.SunColour, next.SunColour, progress),
            SunStrength = Maths.Lerp(previous.SunStrength, next.SunStrength, progress),
            SkyColour = Colour.Lerp(previous.SkyColour, next.SkyColour, progress),
            SkyStrength = Maths.Lerp(previous.SkyStrength, next.SkyStrength, progress),
        };
    }
}
