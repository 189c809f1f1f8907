namespace Vantor.UI;

/// <summary>A button at the side of a menu, which opens one part of this menu. The button is wider while its part is open.</summary>
public abstract class SideMainButtonAnimation : Component
{
    public GroupTransition selectedTransition = null!;
    public AnchoredRect btRectTransform = null!;

    /// <summary>Width of the button while its part of the menu is open.</summary>
    public float rectSelected;

    /// <summary>Width of the button while its part of the menu is closed.</summary>
    public float rectUnselected;

    public abstract void OnClick();

    /// <summary>Checks whether this button opens the part of the menu with the given name.</summary>
    public abstract bool CheckIfSelected(string menuType);

    /// <summary>Updates the button's width when a part of the menu opens.</summary>
    /// <param name="menuType">Name of the part that is open now.</param>
    /// <param name="timeMenuTransition">Seconds of the animation.</param>
    public void SetSelected(string menuType, float timeMenuTransition) => SetAnimation(CheckIfSelected(menuType), timeMenuTransition);

    /// <summary>Makes the button wider or narrower with an animation.
    /// If the button is already halfway to its new width, the animation takes half the time.</summary>
    public void SetAnimation(bool selected, float timeMenuTransition)
    {
        StopAnimation();
        if (selected)
            selectedTransition.Show();

        var startWidth = selected ? rectUnselected : rectSelected;
        var endWidth = selected ? rectSelected : rectUnselected;
        var completedFraction = Maths.InverseLerp(startWidth, endWidth, btRectTransform.Width);
        var seconds = timeMenuTransition * (1 - completedFraction);

        var tween = this.TweenValue(() => btRectTransform.Width, endWidth, SetWidth, seconds, Ease.Linear);
        tween.OnEnd = () =>
        {
            if (!selected)
                selectedTransition.Hide();
        };
    }

    void SetWidth(float width) => btRectTransform.Size = btRectTransform.Size with { X = width };

    public void StopAnimation() => World.Tweens.Kill(this);
}
