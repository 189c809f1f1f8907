namespace Vantor.UI.Kit;

/// <summary>Builds buttons for features that have to be unlocked first.</summary>
public static class FeatureButtonFactory
{
    const float FeatureSize = 84;

    /// <summary>Builds the button of a feature. While it is locked, a tap on it shows what is missing.</summary>
    public static FeatureButtonUI FeatureButton(this SceneObject parent, string icon, string label, string featureName = "")
    {
        var root = parent.Child(icon).SetSize(FeatureSize, FeatureSize);
        root.Rect!.SizeDelta = new(FeatureSize);
        return root.Add<FeatureButtonUI>(one =>
        {
            one.featureName = featureName;
            var locked = Face("locked", ButtonStyle.Disabled, "lock", one.OnClickLockedButton);
            one.lockedButton = locked.AddScaleTransition();
            one.lockedButton.SetState(true);
            var open = Face("open", ButtonStyle.Secondary, icon, one.OnClickUnlockedButton);
            one.unlockedButton = open.AddScaleTransition();
            one.notice = open.Badge("!").Object.Parent!;
            one.SetNoticeOff();
            one.feedbackLocked = Hint(root, out var text);
            one.feedbackLockedText = text.Object.Add<TextRequirements>(requirements => requirements.text = text);
        });

        SceneObject Face(string name, ButtonStyle style, string picture, Action onClick)
        {
            var letters = style == ButtonStyle.Disabled ? Theme.CardName with { Colour = Theme.GreyEdge } : Theme.CardName;
            var button = root.PressableBox(Theme.GetButtonStyle(style).Box, onClick, name, face =>
            {
                face.Icon(picture).Object.PinAt(new(0.5f, 1), new(42), new(0, -7));
                face.Text(label, letters with { Wraps = false }).Object.PinAt(new(0.5f, 0), new(FeatureSize - 12, 22), new(0, 4));
            }).AddClickSound();
            return button.Object.FillParent();
        }
    }

    /// <summary>Builds a short message above a button. It disappears after a few seconds.</summary>
    static SceneObject Hint(SceneObject button, out Text text)
    {
        var hint = button.Child("hint").PinAt(new(0, 1), new(180, 46), new(0, 52));
        hint.AddBackground(Theme.Tip);
        text = hint.Text("", Theme.TextOnGlass with { Size = 14, Wraps = true });
        text.Object.FillParent(Theme.SpacingXS);
        var group = hint.Add<CanvasGroup>();
        var animator = hint.Add<Animator>()
            .AddState(new("shown", 2.4f) { ShowAt = progress => group.Alpha = Math.Clamp(MathF.Min(progress * 16, (1 - progress) * 6), 0, 1) });
        hint.Add<EndAnimationHide>(end => end.animation = animator);
        hint.ActiveSelf = false;
        return hint;
    }
}
