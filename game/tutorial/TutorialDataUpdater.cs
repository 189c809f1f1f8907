namespace Vantor.Tutorial;

/// <summary>Marks tutorial stages as completed if the server's answer says so. Stages that only this device knows to be completed stay completed.</summary>
sealed class TutorialDataUpdater : PlayerDataUpdater<PlayerTutorialData>
{
    protected override void Update(PlayerTutorialData record)
    {
        var ownRecord = GameData.Player.playerTutorials;
        foreach (var stage in record.tutorialStages)
            if (stage.hasComplete)
                ownRecord.SetTutorialStageHasComplete(stage.tutorialStage);
        ownRecord.tutorialFreeCharge = record.tutorialFreeCharge;
    }
}
