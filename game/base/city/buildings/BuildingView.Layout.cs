namespace Vantor;

public partial class BuildingView
{
    /// <summary>The effect of a tap on the building.</summary>
    public FeedbacksSystem? clickBuildingFeedback;

    /// <summary>The effect while the server processes a change of the building.</summary>
    public FeedbacksSystem? startEditModelFeedbacks;

    /// <summary>The effect when the changed model becomes visible.</summary>
    public FeedbacksSystem? endEndEditModelFeedbacks;

    /// <summary>The effect when an upgrade of the building is completed.</summary>
    public FeedbacksSystem? upgradeEditModelFeedbacks;

    /// <summary>The effect during a small upgrade within the building's level (a minor level).</summary>
    public FeedbacksSystem? minorUpgradeFeedbacks;

    public PlayAudioData collectSound = new() { audioClip = AudioList.BUILDING_RENT_COLLECT };

    /// <summary>Creates the object that shows a building in the city. The caller sets the building's data afterwards.</summary>
    public static T Build<T>(SceneObject parent) where T : BuildingView, new() => Build<T, UIBuildingView>(parent);

    /// <typeparam name="TSign">The type of the sign above the building.</typeparam>
    public static T Build<T, TSign>(SceneObject parent) where T : BuildingView, new() where TSign : UIBuildingView, new()
    {
        var building = new SceneObject("building", parent);
        var pivot = new SceneObject("model", building);
        var sign = building.Add<TSign>();
        return building.Add<T>(view =>
        {
            view.buildingPivot = pivot;
            view.uIBuildingView = sign;
            sign.buildingView = view;
            building.Add<UINameBuildingView>(name =>
            {
                name.buildingView = view;
                name.showInCameraState = CameraState.MOVE;
            });
            view.clickBuildingFeedback = building.AddFeedbackEffects(new BounceFeedback(pivot),
                BuildingFeedbackFactory.CreateDust(view), new AudioFeedback(AudioList.BUTTON_CLICK));
            view.startEditModelFeedbacks = building.AddFeedbackEffects(new ParticlesFeedback(building, BuildingFeedbackFactory.ConstructionDust));
            view.endEndEditModelFeedbacks = building.AddFeedbackEffects(new BounceFeedback(pivot, rises: true), BuildingFeedbackFactory.CreateDust(view),
                new BuildingFinishedFeedback(view, BuildingFeedbackFactory.CreateSparkles(view), new AudioFeedback(AudioList.REPAIR_SUCCESS)));
            view.upgradeEditModelFeedbacks = building.AddFeedbackEffects(new BounceFeedback(pivot), BuildingFeedbackFactory.CreateConfetti(view),
                new AudioFeedback(AudioList.BUILD_UPGRADE));
            view.minorUpgradeFeedbacks = building.AddFeedbackEffects(new BounceFeedback(pivot, repeats: true),
                new ParticlesFeedback(building, BuildingFeedbackFactory.ConstructionDust));
        });
    }
}
