namespace Vantor;

/// <summary>A part of a building that can show a skin in the place of its default look.</summary>
public sealed class CustomizableArea
{
    public required SkinSubType subType { get; init; }

    /// <summary>The model of the default look.</summary>
    public required ModelView defaultSkin { get; init; }

    /// <summary>The parent of the skin's model. If the building has only one area, this is the object of its default look.</summary>
    public required SceneObject place { get; init; }

    /// <summary>Shows the area while the player chooses a skin for it.</summary>
    public required VirtualCamera areaCamera { get; init; }

    public ModelView? customizedSkin { get; private set; }

    /// <summary>Shows a skin. Null shows the default look.</summary>
    public void Show(ModelView? skin)
    {
        customizedSkin.OrNull()?.Object.Destroy();
        customizedSkin = skin;
        if (place == defaultSkin.Object)
            defaultSkin.IsVisible = skin is null;
        else
            defaultSkin.Object.SetActive(skin is null);
    }
}
