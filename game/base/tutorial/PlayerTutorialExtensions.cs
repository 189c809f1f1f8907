namespace Vantor.RuntimeData;

public static class PlayerTutorialExtensions
{
    extension(PlayerTutorialData record)
    {
        /// <summary>Removes entries without an id, and logs ids that are listed twice.</summary>
        public void Initialize()
        {
            record.tutorialStages.RemoveAll(static one => one.tutorialStage == TutorialStageType.None);
            record.tutorialFreeCharge.RemoveAll(static one => one.ftueFreeId == TutorialFreeChargeType.None);
            foreach (var key in FindDuplicates(record.tutorialStages, static one => one.tutorialStage)
                .Concat(FindDuplicates(record.tutorialFreeCharge, static one => one.ftueFreeId)))
                VtrLogger.LogException($"This key={key} has already been added!");
        }

        /// <summary>Marks tutorial stages as completed and sends all completed stages to the server, also those that only this device knows.</summary>
        public async Task SetTutorialHasCompleted(List<TutorialStageType> stages)
        {
            stages.ForEach(record.SetTutorialStageHasComplete);
            var sentStages = record.GetCompletedStages();
            var answer = await PlayerInfoRequests.PostCheckFtueStep(sentStages);
            if (answer is not { isSuccess: true, Result.playerTutorials: { } savedTutorials })
                return;
            // the answer doesn't contain stages that were completed while the request was under way
            var completedMeanwhile = record.GetCompletedStages().Except(sentStages).ToList();
            record.tutorialStages = savedTutorials.tutorialStages;
            record.Initialize();
            completedMeanwhile.ForEach(record.SetTutorialStageHasComplete);
        }

        List<TutorialStageType> GetCompletedStages() => [.. record.tutorialStages.Where(static one => one.hasComplete).Select(static one => one.tutorialStage)];
    }

    static IEnumerable<string?> FindDuplicates<T, TKey>(List<T> list, Func<T, TKey> key) =>
        list.GroupBy(key).Where(static same => same.Count() > 1).Select(static same => same.Key?.ToString());
}
