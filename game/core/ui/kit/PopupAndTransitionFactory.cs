namespace Vantor.UI.Kit;

/// <summary>Creates small popups, and the transitions that show and hide an object.</summary>
public static class PopupAndTransitionFactory
{
    /// <summary>Creates a small box with a question and two buttons. It is hidden until its owner opens it.</summary>
    public static PopupChoice AddChoicePopup(this SceneObject parent, float width = 320, string name = "choice")
    {
        var box = parent.AddChild(name);
        box.Rect!.PlaceAtAnchor(Anchor.Centre, new(width, 120));
        box.Add<BoxGraphic>(shape => shape.Style = Theme.Panel with { CornerRadius = 20, EdgeHeight = 5 });
        box.Add<ColumnLayout>(group =>
        {
            group.Padding = new Insets(Theme.SpacingM, Theme.SpacingM, Theme.SpacingM, Theme.SpacingL);
            group.Spacing = Theme.SpacingXS;
        });
        box.Add<AutoSize>(static fit => fit.FitsHeightToContent = true);

        var title = box.AddEmptyText(Theme.Heading with { FontSize = 20, Align = TextAlign.Centre });
        var message = box.AddEmptyText(Theme.Body with { FontSize = 17, Align = TextAlign.Centre });
        var buttons = box.AddRow().ShareWidthAmongChildren();
        var no = buttons.AddButton(ButtonStyle.Secondary, "", height: 50, name: "no");
        var yes = buttons.AddButton(ButtonStyle.Primary, "", height: 50, name: "yes");

        var transition = box.AddScaleAndFadeTransition();
        return box.Add<PopupChoice>(popup =>
        {
            popup.thisPopup = transition;
            popup.txtTitle = title;
            popup.txtMessage = message;
            popup.txtYes = ButtonFactory.GetLabel(yes);
            popup.btYes = yes;
            popup.txtNo = ButtonFactory.GetLabel(no);
            popup.btNo = no;
        });
    }

    /// <summary>Creates a transition that scales an object up and down. The object starts hidden.</summary>
    public static GroupTransition AddScaleTransition(this SceneObject element) => element.AddTransitionGroup(element.Add<ScaleTransition>(static scale =>
    {
        scale.disableGOWhenDone = true;
        scale.movementTime = 0.25f;
        scale.tweenType = Ease.BackOut;
    }));

    /// <summary>Creates a transition that fades an object in and out. The object starts hidden.</summary>
    public static GroupTransition AddFadeTransition(this SceneObject element)
    {
        var fade = element.Add<CanvasGroupTransition>(static fade =>
        {
            fade.disableGOWhenDone = true;
            fade.movementTime = 0.18f;
        });
        return element.AddTransitionGroup(fade, element.AddKeepPictureTransition());
    }

    /// <summary>Creates a transition that moves an object sideways out of its parent, and back in. The object starts hidden.</summary>
    /// <param name="hiddenSide">The side on which the object is hidden: -1 for the left, 1 for the right.</param>
    public static GroupTransition AddSlideTransition(this SceneObject element, int hiddenSide)
    {
        var slide = element.Add<SlideTransition>(transition =>
        {
            transition.hiddenSide = hiddenSide;
            transition.tweenType = Ease.QuadInOut;
        });
        return element.AddTransitionGroup(slide, element.AddKeepPictureTransition());
    }

    /// <summary>Adds a transition that lets an element look as before while it disappears, even if its content is already cleared.</summary>
    static KeepPictureTransition AddKeepPictureTransition(this SceneObject element)
    {
        var layer = element.Get<CachedUiLayer>() ?? element.Add<CachedUiLayer>();
        return element.Add<KeepPictureTransition>(keep => keep.layer = layer);
    }

    /// <summary>Creates a transition that shows the children of an object one after another, for pages with many children. The object starts hidden.</summary>
    public static StaggeredTransition AddStaggeredTransition(this SceneObject element)
    {
        var transition = element.Add<StaggeredTransition>();
        transition.SetState(false);
        return transition;
    }

    /// <summary>Puts the transitions into a group, to which callers can add more transitions.</summary>
    static GroupTransition AddTransitionGroup(this SceneObject element, params BaseTransition[] transitions)
    {
        var group = element.Add<GroupTransition>(group => group.groups = transitions);
        group.SetState(false);
        return group;
    }

    /// <summary>Creates a transition that shows an object by scaling it up and fading it in, and hides it the opposite way. The object starts hidden.</summary>
    public static AllInOneTransition AddScaleAndFadeTransition(this SceneObject element)
    {
        var transition = element.Add<AllInOneTransition>(static all =>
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
