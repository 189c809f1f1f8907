namespace Vantor;

/// <summary>A part of a building, such as its garage, for which the player can choose a skin.</summary>
public sealed class CustomizableArea
{
    public required SkinSubType subType { get; init; }

    /// <summary>The model that is shown as long as the player hasn't chosen a skin.</summary>
    public required ModelView defaultSkin { get; init; }

    /// <summary>The object to which the skin's model is added.</summary>
    public required SceneObject skinParent { get; init; }

    /// <summary>The camera that shows this part of the building while the player chooses a skin for it.</summary>
    public required VirtualCamera areaCamera { get; init; }

    /// <summary>The model of the skin that is shown; null if the part has no skin.</summary>
    public ModelView? customizedSkin { get; private set; }

    /// <summary>Shows a skin on this part of the building, in the place of the previous skin, which is destroyed. Null shows the part without a skin.</summary>
    public void ShowSkin(ModelView? skin)
    {
        customizedSkin.NullIfDestroyed()?.Object.Destroy();
        customizedSkin = skin;

        // an inactive object also hides its children, so it must stay active if the skin is one of them
        var showsDefaultSkin = skin is null;
        var isSkinChildOfDefault = skinParent == defaultSkin.Object;
        if (isSkinChildOfDefault)
            defaultSkin.IsVisible = showsDefaultSkin;
        else
            defaultSkin.Object.SetActive(showsDefaultSkin);
    }
}
