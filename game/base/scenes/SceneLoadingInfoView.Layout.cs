namespace Vantor.SceneLoading;

public partial class SceneLoadingInfoView
{
    /// <param name="parent">The parent of the view. Null creates it as a root object of the scene.</param>
    public static SceneLoadingInfoView Build(SceneObject? parent)
    {
        var (bar, description, support) = LoadingView.Build(parent);
        support.SetActive(false);
        var screen = bar.Object.Parent!;
        screen.Add<CanvasGroup>();
        var fade = screen.Add<CanvasGroupTransition>();
        var transition = screen.Add<GroupTransition>(group => group.groups = [fade]);
        transition.SetState(false);

        return screen.Add<SceneLoadingInfoView>(view =>
        {
            view.groupTransition = transition;
            view.descriptionText = description;
            view.progressBarText = bar.text!;
            view.progressBar = bar;
        });
    }
}
