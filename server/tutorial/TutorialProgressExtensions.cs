namespace Vantor.Server;

/// <summary>Marks tutorials as completed, and makes the first use of some operations free.</summary>
public static class TutorialProgressExtensions
{
    const string Header = "ftuefree";

    static readonly IFeatureTutorials[] features = Kinds.CreateAll<IFeatureTutorials>();
    static readonly Tutorial[] all = [.. features.SelectMany(static feature => feature.Tutorials)];
    static readonly FreeFirstUseRule[] freeUses = [.. features.SelectMany(static feature => feature.FreeFirstUses)];

    extension(Player player)
    {
        PlayerTutorialData Tutorials => player.Get<PlayerTutorialData>();

        public void CompleteTutorial(TutorialStageType stage)
        {
            player.Tutorials.SetTutorialStageHasComplete(stage);
            if (stage == TutorialStageType.FirstAuction)
                player.Tutorials.currentTutorial = TutorialStageType.None;
        }

        /// <summary>Marks all tutorials up to a player level as completed, for players who already know these features.</summary>
        public void CompleteTutorialsUpTo(int level)
        {
            foreach (var tutorial in all)
                if (tutorial.Level <= level)
                    player.CompleteTutorial(tutorial.Stage);
        }

        /// <summary>Marks the tutorials that this event completes, even if they haven't started yet.</summary>
        internal void CompleteTutorialsBy(PlayerEvent playerEvent)
        {
            foreach (var tutorial in all)
                if (tutorial.IsCompletedBy?.Invoke(playerEvent) == true)
                    player.CompleteTutorial(tutorial.Stage);
        }

        /// <summary>Runs an operation. The operation is free if the request asks for a free first use that the player still has.</summary>
        internal object RunOperation(Operation operation, RequestContext request)
        {
            var freeUse = Enum.TryParse<TutorialFreeChargeType>(request.GetHeader(Header), out var freeUseType)
                ? Array.Find(freeUses, freeUse => freeUse.Kind == freeUseType && EndpointPaths.GetPath(freeUse.Operation) == operation.Path) : null;
            if (freeUse is null || !player.Tutorials.IsFree(freeUse.Stage, freeUseType))
                return operation.Answer(player, request);
            player.IsNextPaymentFree = true;
            try
            {
                var response = operation.Answer(player, request);
                player.Tutorials.GetTutorialFreeChargeData(freeUseType).used = !player.IsNextPaymentFree;
                return response;
            }
            finally
            {
                player.IsNextPaymentFree = false;
            }
        }
    }
}
