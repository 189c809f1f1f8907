namespace Vantor.RuntimeData;

public static class PlayerTutorialExtensions
{
    extension(PlayerTutorialData record)
    {
        void RemoveEntriesWithoutId()
        {
            record.tutorialStages.RemoveAll(static stage => stage.tutorialStage == TutorialStageType.None);
            record.tutorialFreeCharge.RemoveAll(static freeOperation => freeOperation.ftueFreeId == TutorialFreeChargeType.None);
        }

        /// <summary>Logs an error for each tutorial stage, and for each operation that is free of charge once, that is stored several times.</summary>
        void LogDuplicateEntries()
        {
            var duplicateStages = FindDuplicates(record.tutorialStages, static stage => stage.tutorialStage);
            var duplicateFreeOperations = FindDuplicates(record.tutorialFreeCharge, static freeOperation => freeOperation.ftueFreeId);
            foreach (var id in duplicateStages.Concat(duplicateFreeOperations))
                VtrLogger.LogException($"This key={id} has already been added!");
        }

        /// <summary>Marks tutorial stages as completed, and sends the player's whole list of completed stages to the server.</summary>
        public async Task SetTutorialHasCompleted(List<TutorialStageType> stages)
        {
            stages.ForEach(record.SetTutorialStageHasComplete);
            var sentStages = record.GetCompletedStages();
            var result = await PlayerInfoRequests.PostCheckFtueStep(sentStages);
            if (!result.TryGetResponse(out var response) || response.playerTutorials is null)
                return;

            // keep the stages that were completed during the request, because the response doesn't contain them
            var completedMeanwhile = record.GetCompletedStages().Except(sentStages).ToList();
            record.tutorialStages = response.playerTutorials.tutorialStages;
            record.RemoveEntriesWithoutId();
            record.LogDuplicateEntries();
            completedMeanwhile.ForEach(record.SetTutorialStageHasComplete);
        }

        List<TutorialStageType> GetCompletedStages() =>
            [.. record.tutorialStages.Where(static stage => stage.hasComplete).Select(static stage => stage.tutorialStage)];
    }

    /// <summary>Returns the ids that several entries of the list have.</summary>
    static IEnumerable<string?> FindDuplicates<T, TId>(List<T> entries, Func<T, TId> getId) =>
        entries.GroupBy(getId).Where(static group => group.Count() > 1).Select(static group => group.Key?.ToString());
}
