namespace Vantor.RuntimeData;

public static class PlayerTutorialExtensions
{
    extension(PlayerTutorialData record)
    {
        /// <summary>Drops what names nothing, and reports what is there twice.</summary>
        public void Initialize()
        {
            record.tutorialStages.RemoveAll(static one => one.tutorialStage == TutorialStageType.None);
            record.tutorialFreeCharge.RemoveAll(static one => one.ftueFreeId == TutorialFreeChargeType.None);
            foreach (var key in Doubles(record.tutorialStages, static one => one.tutorialStage).Concat(Doubles(record.tutorialFreeCharge, static one => one.ftueFreeId)))
                VtrLogger.LogException($"This key={key} has already been added!");
        }

        /// <summary>Tells the server which stages are behind the player. What only this device knows goes along.</summary>
        public async Task SetTutorialHasCompleted(List<TutorialStageType> stages)
        {
            stages.ForEach(record.SetTutorialStageHasComplete);
            var told = record.GetLearnt();
            var answer = await PlayerInfoRequests.PostCheckFtueStep(told);
            if (answer is not { isSuccess: true, Result.playerTutorials: { } kept })
                return;
            // the answer can't know what he has learnt since he asked
            var since = record.GetLearnt().Except(told).ToList();
            record.tutorialStages = kept.tutorialStages;
            record.Initialize();
            since.ForEach(record.SetTutorialStageHasComplete);
        }

        List<TutorialStageType> GetLearnt() => [.. record.tutorialStages.Where(static one => one.hasComplete).Select(static one => one.tutorialStage)];
    }

    static IEnumerable<string?> Doubles<T, TKey>(List<T> list, Func<T, TKey> key) => list.GroupBy(key).Where(static same => same.Count() > 1).Select(static same => same.Key?.ToString());
}
