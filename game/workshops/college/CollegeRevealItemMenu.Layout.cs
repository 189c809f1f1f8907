namespace Vantor.College;

partial class CollegeRevealItemMenu
{
    /// <summary>How long the item is presented before the page with the result opens.</summary>
    const float ItemPresentationSeconds = 2.2f;

    public static CollegeRevealItemMenu Build(SceneObject parent, CollegeController controller)
    {
        var root = parent.AddChild("appraisal").FillParent();
        return root.Add<CollegeRevealItemMenu>(menu =>
        {
            menu.collegeController = controller;
            foreach (var resultStyle in CollegeRevealState.ResultStyles)
                menu.collegeStates[resultStyle.Status] = CollegeRevealState.Build(root, menu, resultStyle);

            menu.itemRevealView = ItemRevealView.Build(parent);
            menu.itemRevealView.delayAnimation = ItemPresentationSeconds;
        });
    }
}
