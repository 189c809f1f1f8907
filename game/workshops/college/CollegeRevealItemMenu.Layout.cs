namespace Vantor.College;

partial class CollegeRevealItemMenu
{
    /// <summary>How long the item is presented before the page with the result opens.</summary>
    const float ItemPresentationSeconds = 0.5f;

    public static CollegeRevealItemMenu Build(SceneObject parent, CollegeController controller)
    {
        // presents the item before its result. It is built first, and thus lies behind the page with the result, whose card its fading light must not cover
        var itemRevealView = ItemRevealView.Build(parent);
        itemRevealView.delayAnimation = ItemPresentationSeconds;
        itemRevealView.itemCard.HidePrice();

        var root = parent.AddChild("appraisal").FillParent();
        return root.Add<CollegeRevealItemMenu>(menu =>
        {
            menu.collegeController = controller;
            menu.itemRevealView = itemRevealView;
            foreach (var resultStyle in CollegeRevealState.ResultStyles)
                menu.collegeStates[resultStyle.Status] = CollegeRevealState.Build(root, menu, resultStyle);
        });
    }
}
