namespace Vantor.UI.Kit;

/// <summary>Builds buttons for features that have to be unlocked first.</summary>
public static class FeatureButtons
{
    const float FeatureSize = 84;

    /// <summary>Builds the button of a feature. While it is locked, a tap on it shows what is missing.</summary>
    public static FeatureButtonUI FeatureButton(this SceneObject parent, string icon, string label, string featureName = "")
    {
        var home = parent.Child(icon).Sized(FeatureSize, FeatureSize);
        home.Rect!.SizeDelta = new(FeatureSize);
        return home.Add<FeatureButtonUI>(one =>
        {
            one.featureName = featureName;
            var locked = Face("locked", Style.Off, "lock", one.OnClickLockedButton);
            one.lockedButton = locked.Popping();
            one.lockedButton.SetState(true);
            var open = Face("open", Style.Quiet, icon, one.OnClickUnlockedButton);
            one.unlockedButton = open.Popping();
            one.notice = open.Badge("!").Object.Parent!;
            one.SetNoticeOff();
            one.feedbackLocked = Hint(home, out var text);
            one.feedbackLockedText = text.Object.Add<TextRequirements>(requirements => requirements.text = text);
        });

        SceneObject Face(string name, Style style, string picture, Action click)
        {
            var letters = style == Style.Off ? Theme.CardName with { Colour = Theme.GreyEdge } : Theme.CardName;
            var button = home.Pressable(Theme.ButtonOf(style).Box, click, name, face =>
            {
                face.Icon(picture).Object.Pinned(new(0.5f, 1), new(42), new(0, -7));
                face.Text(label, letters with { Wraps = false }).Object.Pinned(new(0.5f, 0), new(FeatureSize - 12, 22), new(0, 4));
            }).Heard();
            return button.Object.Filling();
        }
    }

    /// <summary>Builds a short message above a button. It disappears after a few seconds.</summary>
    static SceneObject Hint(SceneObject button, out Text text)
    {
        var hint = button.Child("hint").Pinned(new(0, 1), new(180, 46), new(0, 52));
        hint.Painted(Theme.Tip);
        text = hint.Text("", Theme.OnGlass with { Size = 14, Wraps = true });
        text.Object.Filling(Theme.Gap);
        var group = hint.Add<CanvasGroup>();
        var animator = hint.Add<Animator>().Add(new("shown", 2.4f) { Show = share => group.Alpha = Math.Clamp(MathF.Min(share * 16, (1 - share) * 6), 0, 1) });
        hint.Add<EndAnimationHide>(end => end.animation = animator);
        hint.ActiveSelf = false;
        return hint;
    }
}
