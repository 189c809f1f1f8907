namespace Vantor.UI;

/// <summary>A pin at a part of a room that can have skins. It is shown while the player chooses skins, and a tap opens the tab of this part.</summary>
public class SkinPin : Component
{
    const float SelectedScale = 1.25f, SelectedHeight = 0.2f, SelectionSeconds = 0.25f;

    public SkinSubType subType = SkinSubType.NONE;
    public SkinsMenu? skinsMenu;

    /// <summary>The ring around the pin while it is selected.</summary>
    public SceneObject? outline;

    readonly Listeners listeners = new();
    BoxCollider box = null!;
    float? initialPositionY;

    /// <summary>Adds a marker for one part of a room. The player taps it to choose a new look for this part.</summary>
    public static SkinPin AddPin(SceneObject parent, SkinSubType subType, Vector3 position)
    {
        var pinObject = new SceneObject($"pin of {subType}", parent) { LocalPosition = position, Layer = (int)LayerType.MAP_PINS };
        pinObject.Add<ModelView>(static view => view.ModelName = "skin_pin");
        var ring = new SceneObject("outline", pinObject) { IsActiveSelf = false };
        ring.Add<ModelView>(static view => view.ModelName = "skin_pin_ring");
        var box = pinObject.Add<BoxCollider>();
        box.FitToModels();
        return pinObject.Add<SkinPin>(pin => (pin.subType, pin.outline, pin.box) = (subType, ring, box));
    }

    protected override void OnEnabled() => listeners.Add<OnTap>(tap =>
    {
        if (!tap.isPointerOverUIObject
            && HelperRaycast.GetVisibleObject(World.Cameras, tap.touchData.position, HelperRaycast.GetLayerMask([LayerType.MAP_PINS])) == box.Object)
            OnClick();
    });

    protected override void OnDisabled() => listeners.RemoveAll();

    public SkinSubType SubType => subType;

    /// <summary>Stores the pin's original height, because a selected pin is lifted.</summary>
    public void Initialize() => initialPositionY ??= Object.LocalPosition.Y;

    public void OnClick() => (skinsMenu ?? World.Scenes.Find<SkinsMenu>())?.GoToTab(subType, goFirstTab: false).Forget();

    public void SetSelect(bool selected)
    {
        Initialize();
        World.Tweens.Kill(this);
        outline?.SetActive(selected);
        Object.TweenScale(new(selected ? SelectedScale : 1), SelectionSeconds);
        Object.TweenLocalPosition(Object.LocalPosition with { Y = initialPositionY!.Value + (selected ? SelectedHeight : 0) }, SelectionSeconds);
    }
}
