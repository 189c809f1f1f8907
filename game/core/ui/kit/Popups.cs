namespace Vantor.UI.Kit;

/// <summary>Creates small popups, and the transitions that show and hide an object.</summary>
public static class Popups
{
    /// <summary>Creates a small box with a question and two buttons. It is hidden until its owner opens it.</summary>
    public static PopupChoice ChoiceBox(this SceneObject parent, float width = 320, string name = "choice")
    {
        var box = parent.Child(name);
        box.Rect!.At(new(0.5f), new(width, 120));
        box.Add<Shape>(shape => shape.Style = Theme.Panel with { Radius = 20, Edge = 5 });
        box.Add<ColumnGroup>(group =>
        {
            group.Padding = new Edges(Theme.Room, Theme.Room, Theme.Room, Theme.Wide);
            group.Spacing = Theme.Gap;
        });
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
        return box.Add<PopupChoice>(popup =>
        {
            popup.thisPopup = transition;
            popup.txtTitle = title;
            popup.txtMessage = message;
            popup.txtYes = Buttons.LabelOf(yes);
            popup.btYes = yes;
            popup.txtNo = Buttons.LabelOf(no);
            popup.btNo = no;
        });
    }

    /// <summary>Creates a transition that scales an object up and down. The object starts hidden.</summary>
    public static GroupTransition Popping(this SceneObject element) => element.Group(element.Add<ScaleTransition>(static one =>
    {
        one.disableGOWhenDone = true;
        one.movementTime = 0.25f;
        one.tweenType = Ease.BackOut;
    }));

    /// <summary>Creates a transition that fades an object in and out. The object starts hidden.</summary>
    public static GroupTransition Fading(this SceneObject element) => element.Group(element.Add<CanvasGroupTransition>(static one =>
    {
        one.disableGOWhenDone = true;
        one.movementTime = 0.18f;
    }));

    /// <summary>Creates a transition that shows the children one after another, for pages with many of them. The object starts hidden.</summary>
    public static PartsTransition InParts(this SceneObject element)
    {
        var transition = element.Add<PartsTransition>();
        transition.SetState(false);
        return transition;
    }

    static GroupTransition Group(this SceneObject element, BaseTransition transition)
    {
        var group = element.Add<GroupTransition>(group => group.groups = [transition]);
        group.SetState(false);
        return group;
    }

    /// <summary>Creates a transition that scales an object up to show it, and fades it out to hide it. The object starts hidden.</summary>
    public static AllInOneTransition Appearing(this SceneObject element)
    {
        var transition = element.Add<AllInOneTransition>(all =>
        {
            all.scale.enabled = true;
            all.scale.refs = [new Vector3(0.7f), Vector3.One];
            all.scale.tweenType = Ease.BackOut;
            all.scale.movementTime = 0.25f;
            all.canvasGroup.enabled = true;
            all.canvasGroup.disableGOWhenDone = true;
            all.canvasGroup.movementTime = 0.18f;
        });
        transition.SetState(false);
        return transition;
    }
}
