using Tests.Game.City;

namespace Tests.Game.Tutorial;

/// <summary>One sentence when a door is first opened, and nobody is held.</summary>
public sealed class DoorLessonTests() : CityGameTest(SampleProgress.Full)
{
    static TutorialController Guide => Containers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController!;

    [Theory]
    [InlineData(TutorialStageType.College, BuildingType.COLLEGE)]
    [InlineData(TutorialStageType.Dismantle, BuildingType.DISMANTLE)]
    [InlineData(TutorialStageType.Assemble, BuildingType.ASSEMBLE)]
    [InlineData(TutorialStageType.FleaMarket, BuildingType.FLEAMARKET)]
    public void Behind_a_door_there_is_a_sentence_and_whoever_leaves_is_free(TutorialStageType stage, BuildingType house)
    {
        Begin();
        // as if he had never been there
        Guide.tutorialGroupList.ForEach(static group => group.hasCompletedGroup = false);
        Player.playerTutorials.GetTutorialStageData(stage).hasComplete = false;
        var way = PageTrip.Open(Interiors.NameOf(house));
        RunUntil(() => way.IsCompleted);
        RunUntil(static () => World.Current.Scenes.Find<ActionBalloonObjectEffect>() is not null && World.Current.Scenes.Find<HandObjectEffect>() is not null);
        Rest(90);
        Assert.True(InteractionManager.Instance.InteractionEnabled);
        for (var pages = 0; pages < 4 && !IsCityFree; pages++)
            GoBack();
        RunUntil(static () => IsCityFree);
        Assert.Empty(World.Scenes.FindAll<ObjectEffectBase>());
        Assert.Equal(TutorialStageType.None, Player.playerTutorials.currentTutorial);
    }
}
