namespace Vantor.College;

partial class CollegeRevealItemMenu
{
    /// <summary>How long the item is presented before the page with the result opens.</summary>
    const float ItemPresentationSeconds = 0.5f;

    public static CollegeRevealItemMenu Build(SceneObject parent, CollegeController controller)
    {
        // lies behind the page with the result, so that its fading light doesn't cover the item's card there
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
