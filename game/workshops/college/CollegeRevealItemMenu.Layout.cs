namespace Vantor.College;

partial class CollegeRevealItemMenu
{
    public static CollegeRevealItemMenu Build(SceneObject screen, CollegeController controller)
    {
        var home = screen.Child("appraisal").FillParent();
        return home.Add<CollegeRevealItemMenu>(menu =>
        {
            menu.collegeController = controller;
            foreach (var look in CollegeRevealState.Looks)
                menu.collegeStates[look.Status] = CollegeRevealState.Build(home, menu, look);
            menu.itemRevealView = ItemRevealView.Build(screen);
            menu.itemRevealView.delayAnimation = 2.2f;
        });
    }
}
