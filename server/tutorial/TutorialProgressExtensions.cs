namespace Vantor.Server;

/// <summary>Marks tutorials as completed, and makes the first use of some operations free.</summary>
public static class TutorialProgressExtensions
{
    const string FreeUseHeader = "ftuefree";

    static readonly IFeatureTutorials[] features = ImplementationFinder.CreateAll<IFeatureTutorials>();
    static readonly Tutorial[] allTutorials = [.. features.SelectMany(static feature => feature.Tutorials)];
    static readonly FreeOperation[] freeUses = [.. features.SelectMany(static feature => feature.FreeOperations)];

    extension(Player player)
    {
        PlayerTutorialData Tutorials => player.Get<PlayerTutorialData>();

        /// <summary>Marks a tutorial as completed. The tutorial auction at the start of the game then no longer is the current tutorial.</summary>
        public void CompleteTutorialStage(TutorialStageType stage)
        {
            player.Tutorials.SetTutorialStageHasComplete(stage);
            if (stage == TutorialStageType.FirstAuction)
                player.Tutorials.currentTutorial = TutorialStageType.None;
        }

        public void CompleteAllTutorials() => player.CompleteTutorialsUpToLevel(int.MaxValue);

        /// <summary>Marks all tutorials up to a player level as completed, for players who already know these features.</summary>
        public void CompleteTutorialsUpToLevel(int playerLevel)
        {
            foreach (var tutorial in allTutorials)
                if (tutorial.UnlockLevel <= playerLevel)
                    player.CompleteTutorialStage(tutorial.Stage);
        }

        /// <summary>Marks the tutorials that this event completes, even if they haven't started yet.</summary>
        internal void CompleteTutorialsBy(PlayerEvent playerEvent)
        {
            foreach (var tutorial in allTutorials)
                if (tutorial.IsCompletedBy?.Invoke(playerEvent) == true)
                    player.CompleteTutorialStage(tutorial.Stage);
        }

        /// <summary>Runs an operation. The operation is free if the request asks for a free first use that the player still has.</summary>
        internal object RunWithFreeFirstUse(ApiOperation operation, ApiRequest request)
        {
            var freeUse = FindRequestedFreeUse(operation, request);
            if (freeUse is null || !player.Tutorials.IsFree(freeUse.Stage, freeUse.FreeUseType))
                return operation.Handler(player, request);

            player.IsNextPaymentFree = true;
            try
            {
                var response = operation.Handler(player, request);

                // a payment sets IsNextPaymentFree back to false
                var hasUsedFreePayment = !player.IsNextPaymentFree;
                player.Tutorials.GetTutorialFreeChargeData(freeUse.FreeUseType).used = hasUsedFreePayment;
                return response;
            }
            finally
            {
                player.IsNextPaymentFree = false;
            }
        }
    }

    /// <summary>Returns the free first use that the request asks for; null if it asks for none, or if the operation has no free use.</summary>
    static FreeOperation? FindRequestedFreeUse(ApiOperation operation, ApiRequest request)
    {
        if (!Enum.TryParse<TutorialFreeChargeType>(request.GetHeader(FreeUseHeader), out var requestedType))
            return null;

        return Array.Find(freeUses, freeUse => freeUse.FreeUseType == requestedType && EndpointPaths.GetPath(freeUse.Operation) == operation.Path);
    }
}
