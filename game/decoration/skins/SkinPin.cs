namespace Vantor.UI;

/// <summary>Marks a place of a room that can wear a skin while skins are chosen; a tap opens its tab.</summary>
public class SkinPin : Component
{
    const float SelectedScale = 1.25f, SelectedLift = 0.2f, Seconds = 0.25f;

    public SkinSubType subType = SkinSubType.NONE;
    public SkinsMenu? skinsMenu;

    /// <summary>Shown while it is selected.</summary>
    public SceneObject? outline;

    float? initialPositionY;

    public SkinSubType SubType => subType;

    /// <summary>Remembers where it rests.</summary>
    public void Initialize() => initialPositionY ??= Object.LocalPosition.Y;

    public void OnClick() => (skinsMenu ?? World.Scenes.Find<SkinsMenu>())?.GoToTab(subType, goFirstTab: false).Forget();

    public void SetSelect(bool selected)
    {
        Initialize();
        World.Tweens.Kill(this);
        outline?.SetActive(selected);
        Object.TweenScale(new(selected ? SelectedScale : 1), Seconds);
        Object.TweenLocalPosition(Object.LocalPosition with { Y = initialPositionY!.Value + (selected ? SelectedLift : 0) }, Seconds);
    }
}
