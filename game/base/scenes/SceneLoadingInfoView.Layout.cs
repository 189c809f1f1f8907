namespace Vantor.SceneLoading;

public partial class SceneLoadingInfoView
{
    /// <param name="parent">Takes the view; null makes it a root of the scene.</param>
    public static SceneLoadingInfoView Build(SceneObject? parent)
    {
        var (bar, description, support) = LoadingView.Build(parent);
        support.SetActive(false);
        var screen = bar.Object.Parent!;
        screen.Add<CanvasGroup>();
        var fade = screen.Add<CanvasGroupTransition>();
        var all = screen.Add<GroupTransition>(group => group.groups = [fade]);
        all.SetState(false);
        return screen.Add<SceneLoadingInfoView>(view =>
        {
            view.groupTransition = all;
            view.descriptionText = description;
            view.progressBarText = bar.text!;
            view.progressBar = bar;
        });
    }
}
