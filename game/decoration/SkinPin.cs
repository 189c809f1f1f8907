namespace Vantor.UI;

/// <summary>Marks a place that can wear a skin while skins are chosen.</summary>
public class SkinPin : Component
{
    const float SelectedScale = 1.25f, SelectedLift = 0.2f, Seconds = 0.25f;

    public SkinSubType subType = SkinSubType.NONE;

    float height;

    /// <summary>Remembers where it stands.</summary>
    public void Initialize() => height = Object.LocalPosition.Y;

    public void SetSelect(bool selected)
    {
        World.Tweens.Kill(this);
        Object.TweenScale(new(selected ? SelectedScale : 1), Seconds);
        Object.TweenLocalPosition(Object.LocalPosition with { Y = height + (selected ? SelectedLift : 0) }, Seconds);
    }
}
