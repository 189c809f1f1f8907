namespace Vantor;

/// <summary>An area of a building that can wear a skin in the place of its own look.</summary>
public sealed class CustomizableArea
{
    public required SkinSubType subType { get; init; }

    /// <summary>Its own look.</summary>
    public required ModelView defaultSkin { get; init; }

    /// <summary>Takes the skins. A building of one piece is its own look and holds them too.</summary>
    public required SceneObject place { get; init; }

    /// <summary>Frames it while its skins are chosen.</summary>
    public required VirtualCamera areaCamera { get; init; }

    public ModelView? customizedSkin { get; private set; }

    /// <summary>Shows a skin; without one its own look.</summary>
    public void Show(ModelView? skin)
    {
        customizedSkin.OrNone()?.Object.Destroy();
        customizedSkin = skin;
        if (place == defaultSkin.Object)
            defaultSkin.IsVisible = skin is null;
        else
            defaultSkin.Object.SetActive(skin is null);
    }
}
