namespace Vantor.UI;

/// <summary>A button at the side of a menu, which opens one part of this menu. The button is wider while its part is open.</summary>
public abstract class SideMainButtonAnimation : Component
{
    public GroupTransition selectedTransition = null!;
    public AnchoredRect btRectTransform = null!;
    public float rectSelected;
    public float rectUnselected;

    public abstract void OnClick();

    public abstract bool CheckIfSelected(string menuType);

    public void SetSelected(string menuType, float timeMenuTransition) => SetAnimation(CheckIfSelected(menuType), timeMenuTransition);

    /// <summary>Makes the button wider or narrower with an animation.
    /// If the button is already halfway to its new width, the animation takes half the time.</summary>
    public void SetAnimation(bool selected, float timeMenuTransition)
    {
        StopAnimation();
        var (from, to) = selected ? (rectUnselected, rectSelected) : (rectSelected, rectUnselected);
        if (selected)
            selectedTransition.DoTween(true);
        this.TweenValue(() => btRectTransform.Width, to, SetWidth,
            timeMenuTransition * (1 - Maths.InverseLerp(from, to, btRectTransform.Width)), Ease.Linear).OnEnd = () =>
            {
                if (!selected)
                    selectedTransition.DoTween(false);
            };
    }

    void SetWidth(float width) => btRectTransform.Size = btRectTransform.Size with { X = width };

    public void StopAnimation() => World.Tweens.Kill(this);
}
