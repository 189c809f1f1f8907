using Vantor.Effects;
using Vantor.Tutorial;

namespace Bench;

/// <summary>Measures what the tutorial guide costs while hidden, and while pointing at something.</summary>
static class GuideFigures
{
    const int Looks = 2000;

    static TutorialController Guide => DataContainers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController!;

    public static IEnumerable<Figure> All =>
    [
        new("guide", "all lessons open: bytes allocated in a quiet frame in town", "B", 0,
            static () => WithAllLessons(static game => game.MeasureAllocation())),
        new("guide", "  what asking them all adds to it", "ms", 0.05, static () => WithAllLessons(static _ => BenchmarkGame.MeasureFrameTime(20, static () =>
        {
            for (var look = 0; look < Looks; look++)
                Guide.HasNextTutorial();
        }) / Looks)),
        new("guide", "a frame while the town is dragged under the glove", "ms", 28, static () => WithAllLessons(static game =>
        {
            var storage = DataContainers.Get<RuntimeCityReferencesScriptable>().Data.GetBuildingViewByType(BuildingType.DEPOSIT)!;
            new TriggerObjectEffect(new TargetObjectSettingsData
            {
                target = new LocalTarget { target = storage.Object },
                effectSettings = [new FocusEffectSettings(), new HandEffectSettings()],
            }).DispatchEvent();
            game.RunFrames();
            return game.MeasureDragging(new(640, 400), new(260, 0), BenchmarkGame.MeasureFrameTime);
        })),
    ];

    static double WithAllLessons(Func<BenchmarkGame, double> measure) => BenchmarkGame.MeasureOnPage(CityPages.Main, game =>
    {
        var known = DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials;
        foreach (var stage in Guide.tutorialGroupList[^1].tutorialList)
            known.GetTutorialStageData(stage.tutorialId.tutorialStageType).hasComplete = false;
        Guide.tutorialGroupList[^1].hasCompletedGroup = false;
        return measure(game);
    });
}
