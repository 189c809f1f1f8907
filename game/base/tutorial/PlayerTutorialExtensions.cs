namespace Vantor.RuntimeData;

public static class PlayerTutorialExtensions
{
    extension(PlayerTutorialData record)
    {
        /// <summary>Removes stored tutorial entries that have no id, and logs ids that occur twice.</summary>
        public void RemoveTutorialsWithoutId()
        {
            record.tutorialStages.RemoveAll(static one => one.tutorialStage == TutorialStageType.None);
            record.tutorialFreeCharge.RemoveAll(static one => one.ftueFreeId == TutorialFreeChargeType.None);
            foreach (var key in FindDuplicates(record.tutorialStages, static one => one.tutorialStage)
                .Concat(FindDuplicates(record.tutorialFreeCharge, static one => one.ftueFreeId)))
                VtrLogger.LogException($"This key={key} has already been added!");
        }

        /// <summary>Marks tutorial stages as completed, and sends the player's whole list of completed stages to the server.</summary>
        public async Task SetTutorialHasCompleted(List<TutorialStageType> stages)
        {
            stages.ForEach(record.SetTutorialStageHasComplete);
            var sentStages = record.GetCompletedStages();
            var answer = await PlayerInfoRequests.PostCheckFtueStep(sentStages);
            if (answer is not { isSuccess: true, Result.playerTutorials: { } savedTutorials })
                return;

            // keep the stages that were completed during the request, because the answer doesn't contain them
            var completedMeanwhile = record.GetCompletedStages().Except(sentStages).ToList();
            record.tutorialStages = savedTutorials.tutorialStages;
            record.RemoveTutorialsWithoutId();
            completedMeanwhile.ForEach(record.SetTutorialStageHasComplete);
        }

        List<TutorialStageType> GetCompletedStages() => [.. record.tutorialStages.Where(static one => one.hasComplete).Select(static one => one.tutorialStage)];
    }

    static IEnumerable<string?> FindDuplicates<T, TKey>(List<T> list, Func<T, TKey> getKey) =>
        list.GroupBy(getKey).Where(static group => group.Count() > 1).Select(static group => group.Key?.ToString());
}
