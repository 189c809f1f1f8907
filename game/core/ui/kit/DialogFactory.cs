namespace Vantor.UI.Kit;

/// <summary>Creates windows that open over a darkened screen.</summary>
public static class DialogFactory
{
    const float FadeTime = 0.18f, PopTime = 0.28f, SmallPanel = 0.86f;

    /// <summary>Creates a dialog in the owner. It is hidden until the returned transition shows it. The back key and a tap outside press its cross.</summary>
    /// <param name="close">Called by the cross. With null there is no cross, and the player must press one of the dialog's own buttons.</param>
    public static BaseTransition Dialog(this SceneObject owner, LocalizedText title, Action<SceneObject> buildContent, float width = 540, Action? close = null)
    {
        var dialog = owner.PlainDialog("", buildContent, width, close);
        owner.Find("title")!.Get<Text>()!.Localized(title);
        return dialog;
    }

    /// <summary>Creates a dialog whose title is a plain string instead of a localized text.</summary>
    public static BaseTransition PlainDialog(this SceneObject owner, string title, Action<SceneObject> buildContent, float width = 540, Action? close = null)
    {
        var window = owner.Child("window");
        window.Rect!.Stretch();
        var veil = window.Child("veil");
        veil.Rect!.Stretch();
        veil.Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
        var panel = window.Panel(title, buildContent, width, close: close);
        // a tap outside presses the cross; without a cross, the player has to press one of the dialog's own buttons
        if (close is not null)
            OutsideTapCloser.AddTo(veil, panel.Find("close")!.Get<Button>()!.Click);
        return owner.AddWindowTransition(window, panel).AddSounds();
    }

    /// <summary>Creates a transition that fades the window in while its panel pops up. The window starts hidden.</summary>
    public static GroupTransition AddWindowTransition(this SceneObject owner, SceneObject window, SceneObject panel)
    {
        // lets the panel keep its texture; otherwise it would be drawn anew for each size while it pops up
        (panel.Get<TextureLayer>() ?? panel.Add<TextureLayer>()).FadesSeparately = true;
        var transition = owner.Add<GroupTransition>(group => group.groups =
        [
            owner.Add<CanvasGroupTransition>(fade =>
            {
                fade.objectToTween = window;
                fade.disableGOWhenDone = true;
                fade.movementTime = FadeTime;
            }),
            owner.Add<ScaleTransition>(pop =>
            {
                pop.objectToTween = panel;
                pop.movementTime = PopTime;
                pop.tweenType = Ease.BackOut;
                pop.scaleRefs = [new Vector3(SmallPanel), Vector3.One];
            }),
        ]);
        transition.SetState(false);
        return transition;
    }

    /// <summary>Plays a sound when the window opens, and another when it closes.</summary>
    public static GroupTransition AddSounds(this GroupTransition window)
    {
        var closing = Sound(AudioList.POPUP_CLOSE);
        window.groups = [.. window.groups, Sound(AudioList.POPUP_OPEN), window.Object.Add<InvertTransition>(inverted => inverted.transition = closing)];
        window.SetState(false);
        return window;

        AudioTransition Sound(AudioList clip) => window.Object.Add<AudioTransition>(inverted => inverted.sound.audioClip = clip);
    }

    /// <summary>Turns the dialog into a page that opens when one of the given page names is shown.</summary>
    public static UIPage AsPage(this BaseTransition dialog, params List<string> pageNames) =>
        dialog.Object.Add<UIPage>(page =>
        {
            page.transitions = [dialog];
            page.showOn = pageNames;
        });
}
