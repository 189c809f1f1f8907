namespace Vantor.UI.Kit;

/// <summary>Builds buttons for features that have to be unlocked first.</summary>
public static class FeatureButtonFactory
{
    const float ButtonSize = 84, HintSeconds = 2.4f;

    /// <summary>Builds the button of a feature that is locked at first.</summary>
    /// <param name="featureName">Name that the event about the unlocked feature contains. Without a name, no event is sent.</param>
    public static FeatureButtonUI AddFeatureButton(this SceneObject parent, string icon, string label, string featureName = "")
    {
        var root = parent.AddChild(icon).SetFixedSize(ButtonSize, ButtonSize);
        return root.Add<FeatureButtonUI>(feature =>
        {
            feature.featureName = featureName;
            AddLockedButton(feature, root, label);
            AddUnlockedButton(feature, root, icon, label);
            AddLockedHint(feature, root);
        });
    }

    static void AddLockedButton(FeatureButtonUI feature, SceneObject parent, string label)
    {
        var button = AddButton(parent, "locked", ButtonStyle.Disabled, "lock", label, feature.OnClickLockedButton);
        feature.lockedButton = button.AddScaleTransition();

        // a button with this transition is hidden at first
        feature.lockedButton.SetState(doEnable: true);
    }

    static void AddUnlockedButton(FeatureButtonUI feature, SceneObject parent, string icon, string label)
    {
        var button = AddButton(parent, "open", ButtonStyle.Secondary, icon, label, feature.OnClickUnlockedButton);
        feature.unlockedButton = button.AddScaleTransition();
        feature.notice = button.AddExclamationBadge();
        feature.SetNoticeOff();
    }

    /// <summary>Adds the button of the locked or of the unlocked feature. Both have the same place, and only one of them is shown.</summary>
    static SceneObject AddButton(SceneObject parent, string name, ButtonStyle style, string icon, string label, Action onClick)
    {
        var labelStyle = Theme.CardName with { Wraps = false };
        if (style == ButtonStyle.Disabled)
            labelStyle = labelStyle with { Colour = Theme.DisabledTextColour };

        var button = parent.AddBoxButton(Theme.GetButtonStyle(style).Box, onClick, name, content =>
        {
            // the icon is at the top of the button, and the label at its bottom
            content.AddIcon(icon).PinAt(Anchor.Top, size: new(42), offset: new(0, -7));
            content.AddText(label, labelStyle).PinAt(Anchor.Bottom, size: new(ButtonSize - 12, 22), offset: new(0, 4));
        });
        return button.AddClickSound().Object.FillParent();
    }

    /// <summary>Adds a hidden message with the requirements. A tap on the locked button shows it for a few seconds.</summary>
    static void AddLockedHint(FeatureButtonUI feature, SceneObject parent)
    {
        var hint = parent.AddChild("hint").PinAt(Anchor.TopLeft, size: new(180, 46), offset: new(0, 52));
        hint.AddBackground(Theme.Tooltip);
        var text = hint.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, Wraps = true });
        text.FillParent(Theme.SpacingXS);

        // the animation starts when the hint is shown, and hides the hint at its end
        var group = hint.Add<CanvasGroup>();
        var animator = hint.Add<Animator>();
        animator.AddState(new("shown", HintSeconds) { ShowAtProgress = progress => group.Alpha = GetHintOpacity(progress) });
        hint.Add<EndAnimationHide>(end => end.animation = animator);
        hint.IsActiveSelf = false;

        feature.feedbackLocked = hint;
        feature.feedbackLockedText = text.Object.Add<TextRequirements>(requirements => requirements.text = text);
    }

    /// <summary>Returns the opacity of the hint, which appears quickly and disappears more slowly.</summary>
    /// <param name="progress">Fraction of the hint's time that has passed, from 0 to 1.</param>
    static float GetHintOpacity(float progress)
    {
        var fadeIn = progress * 16;
        var fadeOut = (1 - progress) * 6;
        return Math.Clamp(MathF.Min(fadeIn, fadeOut), 0, 1);
    }
}
