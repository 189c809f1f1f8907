using Vantor.Effects;
using Vantor.Tutorial;

namespace Bench;

/// <summary>Measures the time and memory that the tutorials take, both while they are hidden and while one points at something.</summary>
static class GuideFigures
{
    const int CheckCount = 2000;

    static TutorialController TutorialController => GameData.Get<RuntimePlayerTutorialScriptable>().currentTutorialController!;

    public static IEnumerable<Figure> All =>
    [
        new("guide", "bytes allocated in an idle frame of the city, with all tutorials open", "B", 0,
            static () => MeasureWithAllTutorials(static game => game.MeasureAllocation())),
        new("guide", "  time to check all tutorials", "ms", 0.05,
            static () => MeasureWithAllTutorials(static _ => BenchmarkGame.MeasureFrameTime(20, static () =>
            {
                for (var look = 0; look < CheckCount; look++)
                    TutorialController.HasNextTutorial();
            }) / CheckCount)),
        new("guide", "frame time while the city is dragged under the pointing hand", "ms", 28, static () => MeasureWithAllTutorials(static game =>
        {
            var storage = GameData.City.GetBuildingViewByType(BuildingType.DEPOSIT)!;
            new TriggerObjectEffect(new TargetObjectSettingsData
            {
                target = new LocalTarget { target = storage.Object },
                effectSettings = [new FocusEffectSettings(), new HandEffectSettings()],
            }).DispatchEvent();
            game.RunFrames();
            return game.MeasureDragging(new(640, 400), new(260, 0), BenchmarkGame.MeasureFrameTime);
        })),
    ];

    static double MeasureWithAllTutorials(Func<BenchmarkGame, double> measure) => BenchmarkGame.MeasureOnPage(CityPages.Main, game =>
    {
        var progress = GameData.Player.playerTutorials;
        foreach (var stage in TutorialController.tutorialGroupList[^1].tutorialList)
            progress.GetTutorialStageData(stage.tutorialId.tutorialStageType).hasComplete = false;
        TutorialController.tutorialGroupList[^1].hasCompletedGroup = false;
        return measure(game);
    });
}
