namespace Vantor.RuntimeData;

public static class PlayerTutorialExtensions
{
    extension(PlayerTutorialData progress)
    {
        void RemoveEntriesWithoutId()
        {
            progress.tutorialStages.RemoveAll(static stage => stage.tutorialStage == TutorialStageType.None);
            progress.tutorialFreeCharge.RemoveAll(static freeOperation => freeOperation.ftueFreeId == TutorialFreeChargeType.None);
        }

        /// <summary>Logs an error for each tutorial stage, and for each operation that is free of charge once, that is stored several times.</summary>
        void LogDuplicateEntries()
        {
            var duplicateStages = FindDuplicates(progress.tutorialStages, static stage => stage.tutorialStage);
            var duplicateFreeOperations = FindDuplicates(progress.tutorialFreeCharge, static freeOperation => freeOperation.ftueFreeId);
            foreach (var id in duplicateStages.Concat(duplicateFreeOperations))
                VtrLogger.LogException($"This key={id} has already been added!");
        }

        /// <summary>Marks tutorial stages as completed, and sends the player's whole list of completed stages to the server.</summary>
        public async Task SetTutorialHasCompleted(List<TutorialStageType> stages)
        {
            stages.ForEach(progress.SetTutorialStageHasComplete);
            var sentStages = progress.GetCompletedStages();
            var result = await PlayerInfoRequests.PostCheckFtueStep(sentStages);
            if (!result.TryGetResponse(out var response) || response.playerTutorials is null)
                return;

            // the response doesn't contain stages that were completed during the request, so they are marked again below
            var completedMeanwhile = progress.GetCompletedStages().Except(sentStages).ToList();
            progress.tutorialStages = response.playerTutorials.tutorialStages;
            progress.RemoveEntriesWithoutId();
            progress.LogDuplicateEntries();
            completedMeanwhile.ForEach(progress.SetTutorialStageHasComplete);
        }

        List<TutorialStageType> GetCompletedStages() =>
            [.. progress.tutorialStages.Where(static stage => stage.hasComplete).Select(static stage => stage.tutorialStage)];
    }

    /// <summary>Returns the ids that several entries of the list have.</summary>
    static IEnumerable<string?> FindDuplicates<T, TId>(List<T> entries, Func<T, TId> getId) =>
        entries.GroupBy(getId).Where(static group => group.Count() > 1).Select(static group => group.Key?.ToString());
}
