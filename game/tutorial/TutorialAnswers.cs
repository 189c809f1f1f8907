namespace Vantor.Tutorial;

/// <summary>What the server counts as learnt, because the player has done it. What only this device knows stays.</summary>
sealed class TutorialAnswers : AnswerRecord<PlayerTutorialData>
{
    protected override void Update(PlayerTutorialData record)
    {
        var own = Containers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials;
        foreach (var stage in record.tutorialStages)
            if (stage.hasComplete)
                own.SetTutorialStageHasComplete(stage.tutorialStage);
        own.tutorialFreeCharge = record.tutorialFreeCharge;
    }
}
