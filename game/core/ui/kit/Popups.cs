namespace Vantor.UI.Kit;

/// <summary>Boxes that come, ask and go.</summary>
public static class Popups
{
    /// <summary>A small box with a question; it is hidden until its owner opens it.</summary>
    public static PopupChoice ChoiceBox(this SceneObject parent, float width = 320, string name = "choice")
    {
        var box = parent.Child(name);
        box.Rect!.At(new(0.5f), new(width, 120));
        box.Add<Shape>(shape => shape.Style = Theme.Panel with { Radius = 20, Edge = 5 });
        box.Add<ColumnGroup>(group => (group.Padding, group.Spacing) = (new Edges(Theme.Room, Theme.Room, Theme.Room, Theme.Wide), Theme.Gap));
        box.Add<FitSize>(fit => fit.Height = true);
        var title = box.Text("", Theme.Heading with { Size = 20, Align = TextAlign.Centre });
        var message = box.Text("", Theme.Body with { Size = 17, Align = TextAlign.Centre });
        Button yes = null!, no = null!;
        box.Row(row =>
        {
            no = row.Button(Style.Quiet, "", height: 50, name: "no");
            yes = row.Button(Style.Buy, "", height: 50, name: "yes");
        }).Get<RowGroup>()!.Spreads = true;
        var transition = box.Appearing();
        return box.Add<PopupChoice>(popup => (popup.thisPopup, popup.txtTitle, popup.txtMessage, popup.txtYes, popup.btYes, popup.txtNo, popup.btNo) =
            (transition, title, message, Buttons.LabelOf(yes), yes, Buttons.LabelOf(no), no));
    }

    /// <summary>Lets a part pop up and shrink away; it begins hidden.</summary>
    public static GroupTransition Popping(this SceneObject element) => element.Group(element.Add<ScaleTransition>(static one =>
        (one.disableGOWhenDone, one.movementTime, one.tweenType) = (true, 0.25f, Ease.BackOut)));

    /// <summary>Lets a part fade in and out; it begins hidden.</summary>
    public static GroupTransition Fading(this SceneObject element) => element.Group(element.Add<CanvasGroupTransition>(static one =>
        (one.disableGOWhenDone, one.movementTime) = (true, 0.18f)));

    static GroupTransition Group(this SceneObject element, BaseTransition transition)
    {
        var group = element.Add<GroupTransition>(group => group.groups = [transition]);
        group.SetState(false);
        return group;
    }

    /// <summary>Lets an element spring up and fade away; it begins hidden.</summary>
    public static AllInOneTransition Appearing(this SceneObject element)
    {
        var transition = element.Add<AllInOneTransition>(all =>
        {
            (all.scale.enabled, all.scale.refs, all.scale.tweenType, all.scale.movementTime) = (true, [new Vector3(0.7f), Vector3.One], Ease.BackOut, 0.25f);
            (all.canvasGroup.enabled, all.canvasGroup.disableGOWhenDone, all.canvasGroup.movementTime) = (true, true, 0.18f);
        });
        transition.SetState(false);
        return transition;
    }
}
