namespace Vantor;

/// <summary>Applies the skins that the player chooses to the current room, and changes the light when the room changes.</summary>
public class GallerySkinController : Component
{
    const SkinType SKIN_TYPE = SkinType.INTERN_GALLERY;
    const float LightingFadeSeconds = 0.35f;

    /// <summary>The seconds in which the room becomes dark before its look changes, and bright again afterwards.</summary>
    const float DarkeningSeconds = 0.22f, BrighteningSeconds = 0.4f;

    const float DarkFactor = 0.04f;

    public GalleryView view = null!;
    public SkinsMenu skinsMenu = null!;
    public SceneLighting sceneLighting = null!;

    GalleryRoomView? currentRoom;
    bool isEditing;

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
        view.GoToViewCamera();
        currentRoom?.SkinSpawner.EnablePins(false);
        currentRoom?.SpawnSkins().Forget();
    }

    /// <summary>Shows the skin that the player has selected in the menu. Without an id, shows the basic look of this part of the room.</summary>
    void HandleSkinSelected((SkinType Type, SkinSubType Place, string? SkinId) skin)
    {
        if (currentRoom is not null)
            StartRoutine(ChangeSkinInTheDark(currentRoom.SkinSpawner, skin.Place, skin.SkinId));
    }

    /// <summary>Lets the lights of the room go out, and changes the look of one part before they go on again.</summary>
    IEnumerator ChangeSkinInTheDark(GallerySkinSpawner spawner, SkinSubType place, string? skinId)
    {
        yield return FadeBrightness(from: 1, to: DarkFactor, DarkeningSeconds);
        yield return skinId is null ? spawner.SpawnBasicLook(place) : spawner.Spawn(skinId);
        yield return FadeBrightness(from: DarkFactor, to: 1, BrighteningSeconds);
    }

    ValueTween<float> FadeBrightness(float from, float to, float seconds)
    {
        World.Tweens.Kill(this);
        return this.TweenValue(() => from, to, ShowBrightness, seconds);

        void ShowBrightness(float factor)
        {
            var light = CurrentRoomLighting;
            sceneLighting.LightingWhileEnabled = light with { SunStrength = light.SunStrength * factor, SkyStrength = light.SkyStrength * factor };
            currentRoom!.SkinSpawner.SetLampBrightness(factor);
        }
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
