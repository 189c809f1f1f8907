namespace Vantor.UI;

/// <summary>The buttons beside the selected item. They follow it on the screen.</summary>
public class GalleryItemEditMenu : Component
{
    /// <summary>The smallest distance from the buttons to the edge of the screen, in units of the interface.</summary>
    const float ScreenMargin = 44;
    const float SecondsAfterResize = 0.1f;

    public SceneObject leftGroup = null!, rightGroup = null!;
    public PlayAudioData moveItemSound = new() { audioClip = AudioList.GALLERY_MOVE_ITEM, audioType = AudioType.SFX };

    /// <summary>The lower corners of the item's front side in the world.</summary>
    Vector3 bottomLeft, bottomRight;
    Vector2 lastScreenSize;

    /// <summary>The time until which the buttons are moved in each frame, because the item moves on the screen.</summary>
    double autoUpdateUntil;

    /// <summary>Moves the buttons to the lower corners of the selected item.</summary>
    /// <param name="bottomZ">The Z coordinate of the item's front side.</param>
    public void UpdatePosition(float leftX, float rightX, float bottomY, float bottomZ)
    {
        bottomLeft = new(leftX, bottomY, bottomZ);
        bottomRight = new(rightX, bottomY, bottomZ);
        Send(new TriggerAudio(moveItemSound));
        UpdateVisuals();
    }

    /// <summary>Moves the buttons to where the item is on the screen now.</summary>
    public void UpdateVisuals()
    {
        PlaceOnScreen(leftGroup, bottomLeft);
        PlaceOnScreen(rightGroup, bottomRight);
    }

    /// <summary>Moves a group of buttons to a point of the room, but keeps it on the screen.</summary>
    void PlaceOnScreen(SceneObject group, Vector3 worldPosition)
    {
        var screenPosition = World.Cameras.WorldToScreen(worldPosition);
        var pixelsPerUnit = Object.GetInParents<Engine.Canvas>()?.PixelsPerUnit ?? 1;
        var margin = new Vector2(ScreenMargin) * pixelsPerUnit;
        var position = Vector2.Clamp(new(screenPosition.X, screenPosition.Y), margin, World.Ui.ScreenSizeInPixels - margin);
        group.Position = new(position, 0);
    }

    /// <summary>Lets the buttons follow the item for some time.</summary>
    public void AutoUpdateForSeconds(float seconds) => autoUpdateUntil = World.Time.ScaledSeconds + seconds;

    protected override void OnStep()
    {
        // a change of the window's size moves the item on the screen
        var screenSize = World.Ui.ScreenSizeInPixels;
        if (screenSize != lastScreenSize)
        {
            lastScreenSize = screenSize;
            AutoUpdateForSeconds(SecondsAfterResize);
        }

        var isItemMovingOnScreen = World.Time.ScaledSeconds <= autoUpdateUntil;
        if (isItemMovingOnScreen)
            UpdateVisuals();
    }
}
