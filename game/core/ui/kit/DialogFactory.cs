namespace Vantor.UI.Kit;

/// <summary>Creates windows that open over a darkened screen.</summary>
public static class DialogFactory
{
    const float FadeSeconds = 0.18f, PopSeconds = 0.28f, SmallPanelScale = 0.86f;

    /// <summary>Seconds in which an opaque panel grows from a point to its full size, or shrinks again.</summary>
    const float OpaquePanelSeconds = 0.3f;

    /// <summary>Creates a dialog in the owner. It is hidden until the returned transition shows it. The back key and a tap outside press its cross.</summary>
    /// <param name="close">Called by the cross. With null there is no cross, and the player must press one of the dialog's own buttons.</param>
    public static GroupTransition AddDialog(this SceneObject owner, LocalizedText title, Action<SceneObject> buildContent,
        float width = 540, Action? close = null)
    {
        var dialog = owner.AddDialogWithUntranslatedTitle("", buildContent, width, close);
        owner.Find("title")!.Get<Text>()!.Localize(title);
        return dialog;
    }

    /// <summary>Creates a dialog whose title is a plain string instead of a localized text.</summary>
    public static GroupTransition AddDialogWithUntranslatedTitle(this SceneObject owner, string title, Action<SceneObject> buildContent,
        float width = 540, Action? close = null)
    {
        var window = owner.AddChild("window");
        window.Rect!.FillParent();

        var veil = window.AddChild("veil");
        veil.Rect!.FillParent();
        veil.Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);

        var panel = window.AddPanel(title, buildContent, width, close: close);
        if (close is not null)
        {
            var cross = panel.Find("close")!.Get<Button>()!;
            OutsideTapCloser.AddTo(veil, cross.Click);
        }

        return owner.AddWindowTransition(window, panel, isPanelOpaque: true).AddWindowSounds();
    }

    /// <summary>Creates a transition that fades the window in while its panel pops up. The window starts hidden.</summary>
    /// <param name="isPanelOpaque">True if the panel covers everything behind it. It then grows from a point instead of fading, so that two texts are never
    /// visible through each other.</param>
    public static GroupTransition AddWindowTransition(this SceneObject owner, SceneObject fadingWindow, SceneObject growingPanel, bool isPanelOpaque = false)
    {
        // draws the panel only once, although its size changes while it pops up
        var panelLayer = growingPanel.Get<CachedUiLayer>() ?? growingPanel.Add<CachedUiLayer>();
        panelLayer.StaysCachedWhileParentFades = true;
        panelLayer.StaysOpaqueWhileParentFades = isPanelOpaque;

        var fade = owner.Add<CanvasGroupTransition>(fade =>
        {
            fade.objectToTween = fadingWindow;
            fade.disableGOWhenDone = true;
            fade.movementTime = FadeSeconds;

            // if another window fades in at the same time, the screen behind both of them then stays equally dark
            fade.hidingTweenType = Ease.Linear;
        });
        var pop = owner.Add<ScaleTransition>(pop =>
        {
            pop.objectToTween = growingPanel;
            pop.movementTime = PopSeconds;
            pop.tweenType = Ease.BackOut;
            pop.scaleRefs = [new Vector3(SmallPanelScale), Vector3.One];
        });
        if (isPanelOpaque)
            LetPanelGrowFromPoint(fade, pop);

        var keepPicture = owner.Add<KeepPictureTransition>(keep => keep.layer = panelLayer);
        var transition = owner.Add<WindowTransition>(window =>
        {
            window.fade = fade;
            window.growth = pop;
            window.groups = [fade, pop, keepPicture];
        });
        transition.SetState(false);
        return transition;
    }

    /// <summary>Changes the transitions of a window so that its panel grows from a point and shrinks back to it, instead of fading.</summary>
    static void LetPanelGrowFromPoint(CanvasGroupTransition fade, ScaleTransition pop)
    {
        // the whole window fades out only at the end, so that it is gone at the moment when the panel has shrunk to a point
        fade.exitDelay = OpaquePanelSeconds - FadeSeconds;

        pop.movementTime = OpaquePanelSeconds;
        pop.tweenType = Ease.SmallBackOut;
        pop.hidingTweenType = Ease.QuadIn;
        pop.scaleRefs = [Vector3.Zero, Vector3.One];
        TallWindowEnlargement.AddToPanel(pop, screen: fade.objectToTween.Rect!);
    }

    /// <summary>Plays a sound when the window opens, and another when it closes.</summary>
    public static GroupTransition AddWindowSounds(this GroupTransition windowTransition)
    {
        var owner = windowTransition.Object;

        // each of these plays its sound when it is shown
        var closeSound = AddSound(AudioList.POPUP_CLOSE);
        var openSound = AddSound(AudioList.POPUP_OPEN);

        // shows the sound for closing when the window is hidden
        var closeSoundWhenHidden = owner.Add<InvertTransition>(inverted => inverted.transition = closeSound);
        windowTransition.groups = [.. windowTransition.groups, openSound, closeSoundWhenHidden];

        // the sounds begin in the same state as the window, which is hidden
        windowTransition.SetState(false);
        return windowTransition;

        AudioTransition AddSound(AudioList clip) => owner.Add<AudioTransition>(transition => transition.sound.audioClip = clip);
    }

    /// <summary>Turns the dialog into a page that opens under each of the given names.</summary>
    public static UIPage ConvertToPage(this BaseTransition dialog, params List<string> namesThatOpenPage) =>
        dialog.Object.Add<UIPage>(page =>
        {
            page.transitions = [dialog];
            page.showOn = namesThatOpenPage;
        });
}
