namespace Vantor.UI.Kit;

/// <summary>Panels that pop up over a darkened screen.</summary>
public static class Dialogs
{
    const float FadeTime = 0.18f, PopTime = 0.28f, SmallPanel = 0.86f;

    /// <summary>Builds a dialog below its owner, who shows and hides it with the transition. It starts hidden; the back key and a tap beside it press its cross.</summary>
    /// <param name="close">Without it, the player leaves it only by one of its own buttons.</param>
    public static BaseTransition Dialog(this SceneObject owner, LocalizedText title, Action<SceneObject> build, float width = 540, Action? close = null)
    {
        var dialog = owner.PlainDialog("", build, width, close);
        owner.Find("title")!.Get<Text>()!.Localized(title);
        return dialog;
    }

    /// <summary>The same under a title that is no text of the tables.</summary>
    public static BaseTransition PlainDialog(this SceneObject owner, string title, Action<SceneObject> build, float width = 540, Action? close = null)
    {
        var window = owner.Child("window");
        window.Rect!.Stretch();
        var veil = window.Child("veil");
        veil.Rect!.Stretch();
        veil.Add<Shape>(static shape => shape.Style = Theme.Veil);
        var panel = window.Panel(title, build, width, close: close);
        // where the cross is hidden, the player must answer
        if (close is not null)
            Outside.Closes(veil, panel.Find("close")!.Get<Button>()!.Click);
        return owner.Appearing(window, panel).Heard();
    }

    /// <summary>Lets a window fade in while what it is about pops up. It starts hidden.</summary>
    public static GroupTransition Appearing(this SceneObject owner, SceneObject window, SceneObject panel)
    {
        // as a part of the fading window it would be painted anew at each size
        (panel.Get<Layer>() ?? panel.Add<Layer>()).FadesAlone = true;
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

    /// <summary>Lets a window be heard when it opens and when it closes.</summary>
    public static GroupTransition Heard(this GroupTransition window)
    {
        var closing = Sound(AudioList.POPUP_CLOSE);
        window.groups = [.. window.groups, Sound(AudioList.POPUP_OPEN), window.Object.Add<InvertTransition>(one => one.transition = closing)];
        window.SetState(false);
        return window;

        AudioTransition Sound(AudioList clip) => window.Object.Add<AudioTransition>(one => one.sound.audioClip = clip);
    }

    /// <summary>Makes a page of a dialog.</summary>
    public static UIPage Page(this BaseTransition dialog, params List<string> showOn) =>
        dialog.Object.Add<UIPage>(page =>
        {
            page.transitions = [dialog];
            page.showOn = showOn;
        });
}
