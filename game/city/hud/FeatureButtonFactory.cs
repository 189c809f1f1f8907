namespace Vantor.UI.Kit;

/// <summary>Builds buttons for features that have to be unlocked first.</summary>
public static class FeatureButtonFactory
{
    const float ButtonSize = 84;

    /// <summary>
    /// Builds the button of a feature. While the feature is locked, a tap on the button shows its requirements.
    /// </summary>
    public static FeatureButtonUI AddFeatureButton(this SceneObject parent, string icon, string label, string featureName = "")
    {
        var root = parent.AddChild(icon).SetSize(ButtonSize, ButtonSize);
        root.Rect!.SizeDelta = new(ButtonSize);
        return root.Add<FeatureButtonUI>(one =>
        {
            one.featureName = featureName;
            var locked = Face("locked", ButtonStyle.Disabled, "lock", one.OnClickLockedButton);
            one.lockedButton = locked.AddScaleTransition();
            one.lockedButton.SetState(true);
            var open = Face("open", ButtonStyle.Secondary, icon, one.OnClickUnlockedButton);
            one.unlockedButton = open.AddScaleTransition();
            one.notice = open.AddExclamationBadge();
            one.SetNoticeOff();
            one.feedbackLocked = AddLockedHint(root, out var text);
            one.feedbackLockedText = text.Object.Add<TextRequirements>(requirements => requirements.text = text);
        });

        SceneObject Face(string name, ButtonStyle style, string picture, Action onClick)
        {
            var letters = style == ButtonStyle.Disabled ? Theme.CardName with { Colour = Theme.DisabledTextColour } : Theme.CardName;
            var button = root.AddBoxButton(Theme.GetButtonStyle(style).Box, onClick, name, face =>
            {
                face.AddIcon(picture).PinAt(Anchor.Top, size: new(42), offset: new(0, -7));
                face.AddText(label, letters with { Wraps = false }).PinAt(Anchor.Bottom, size: new(ButtonSize - 12, 22), offset: new(0, 4));
            }).AddClickSound();
            return button.Object.FillParent();
        }
    }

    /// <summary>Builds a short message above a button. It disappears after a few seconds.</summary>
    static SceneObject AddLockedHint(SceneObject button, out Text text)
    {
        var hint = button.AddChild("hint").PinAt(Anchor.TopLeft, size: new(180, 46), offset: new(0, 52));
        hint.AddBackground(Theme.Tooltip);
        text = hint.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, Wraps = true });
        text.FillParent(Theme.SpacingXS);
        var group = hint.Add<CanvasGroup>();
        var animator = hint.Add<Animator>()
            .AddState(new("shown", 2.4f) { ShowAtProgress = progress => group.Alpha = Math.Clamp(MathF.Min(progress * 16, (1 - progress) * 6), 0, 1) });
        hint.Add<EndAnimationHide>(end => end.animation = animator);
        hint.IsActiveSelf = false;
        return hint;
    }
}
