namespace Vantor.RuntimeData;

public static class PlayerTutorialExtensions
{
    extension(PlayerTutorialData record)
    {
        /// <summary>Removes stored tutorial entries that have no id, and logs ids that occur twice.</summary>
        public void RemoveTutorialsWithoutId()
        {
            record.tutorialStages.RemoveAll(static stage => stage.tutorialStage == TutorialStageType.None);
            record.tutorialFreeCharge.RemoveAll(static charge => charge.ftueFreeId == TutorialFreeChargeType.None);

            var duplicateStages = FindDuplicates(record.tutorialStages, static stage => stage.tutorialStage);
            var duplicateCharges = FindDuplicates(record.tutorialFreeCharge, static charge => charge.ftueFreeId);
            foreach (var id in duplicateStages.Concat(duplicateCharges))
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
            record.RemoveTutorialsWithoutId();
            completedMeanwhile.ForEach(record.SetTutorialStageHasComplete);
        }

        List<TutorialStageType> GetCompletedStages() =>
            [.. record.tutorialStages.Where(static stage => stage.hasComplete).Select(static stage => stage.tutorialStage)];
    }

    /// <summary>Returns the ids that several entries of the list have.</summary>
    static IEnumerable<string?> FindDuplicates<T, TId>(List<T> entries, Func<T, TId> getId) =>
        entries.GroupBy(getId).Where(static group => group.Count() > 1).Select(static group => group.Key?.ToString());
}
