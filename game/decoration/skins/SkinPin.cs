namespace Vantor.UI;

/// <summary>A pin at a part of a room that can have skins. It is shown while the player chooses skins, and a tap opens the tab of this part.</summary>
public class SkinPin : Component
{
    const float SelectedScale = 1.25f, SelectedHeight = 0.2f, SelectionSeconds = 0.25f;

    /// <summary>The seconds in which the pin grows or shrinks when the player opens or closes the skins, and the pause before it grows.</summary>
    const float GrowSeconds = 0.25f, SecondsBeforeGrowth = 0.4f;

    public SkinSubType subType = SkinSubType.NONE;
    public SkinsMenu? skinsMenu;

    /// <summary>The ring around the pin while it is selected.</summary>
    public SceneObject? outline;

    /// <summary>The visible part of the pin.</summary>
    SceneObject marker = null!;
    readonly Listeners listeners = new();
    float? initialPositionY;

    /// <summary>Adds a pin for a part of the room, such as its shelves.</summary>
    public static SkinPin AddPin(SceneObject parent, SkinSubType subType, Vector3 position)
    {
        var pinObject = new SceneObject($"pin of {subType}", parent) { LocalPosition = position, Layer = (int)LayerType.MAP_PINS };
        var marker = new SceneObject("marker", pinObject);
        marker.Add<ModelView>(static view => view.ModelName = "skin_pin");

        // a ring that is only visible while the pin is selected
        var outline = new SceneObject("outline", marker) { IsActiveSelf = false };
        outline.Add<ModelView>(static view => view.ModelName = "skin_pin_ring");

        // the player can tap the pin anywhere inside this box
        pinObject.Add<BoxCollider>().FitToModels();
        return pinObject.Add<SkinPin>(pin =>
        {
            pin.marker = marker;
            pin.subType = subType;
            pin.outline = outline;
        });
    }

    protected override void OnEnabled() => listeners.Add<OnTap>(HandleTap);

    void HandleTap(OnTap tap)
    {
        if (tap.isPointerOverUIObject)
            return;

        var pinLayer = HelperRaycast.GetLayerMask([LayerType.MAP_PINS]);
        var tappedPin = HelperRaycast.FindVisibleObject(World.Cameras, tap.touchData.position, pinLayer);
        if (tappedPin == Object)
            OnClick();
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    public SkinSubType SubType => subType;

    /// <summary>Stores the pin's original height, because a selected pin is lifted.</summary>
    public void Initialize() => initialPositionY ??= Object.LocalPosition.Y;

    /// <summary>Lets the pin grow or shrink. A hidden pin can't be tapped.</summary>
    public void SetVisible(bool isVisible)
    {
        if (Object.IsActiveSelf == isVisible)
            return;

        World.Tweens.Kill(marker);
        if (isVisible)
        {
            Object.SetActive(true);
            marker.LocalScale = default;
            marker.TweenScale(Vector3.One, GrowSeconds, Ease.BackOut, delay: SecondsBeforeGrowth);
        }
        else
            marker.TweenScale(default, GrowSeconds, Ease.QuadIn).OnEnd = () => Object.SetActive(false);
    }

    public void OnClick()
    {
        var menu = skinsMenu ?? World.Scenes.Find<SkinsMenu>();
        menu?.GoToTab(subType, goFirstTab: false).Forget();
    }

    /// <summary>Lifts and enlarges the selected pin, and shows its ring.</summary>
    public void SetSelect(bool selected)
    {
        // the height before the pin was lifted for the first time
        var originalHeight = initialPositionY ??= Object.LocalPosition.Y;
        World.Tweens.Kill(this);
        outline?.SetActive(selected);

        var scale = selected ? SelectedScale : 1;
        Object.TweenScale(new(scale), SelectionSeconds);

        var lift = selected ? SelectedHeight : 0;
        Object.TweenLocalPosition(Object.LocalPosition with { Y = originalHeight + lift }, SelectionSeconds);
    }
}
