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

        /// <summary>Marks all tutorials up to a level as completed, for players who already know these features.</summary>
        public void CompleteTutorialsUpTo(int level)
        {
            foreach (var lesson in all)
                if (lesson.Level <= level)
                    player.CompleteTutorial(lesson.Stage);
        }

        /// <summary>Marks the tutorials that an event completes, even if they haven't started yet.</summary>
        internal void CompleteTutorialsBy(PlayerEvent playerEvent)
        {
            foreach (var lesson in all)
                if (lesson.IsCompletedBy?.Invoke(playerEvent) == true)
                    player.CompleteTutorial(lesson.Stage);
        }

        /// <summary>Runs an operation. Its price is waived if the request names a free first use that belongs to the operation and is still
        /// available.</summary>
        internal object RunOperation(Operation operation, RequestContext call)
        {
            var use = Enum.TryParse<TutorialFreeChargeType>(call.GetHeader(Header), out var kind)
                ? Array.Find(freeUses, use => use.Kind == kind && EndpointPaths.GetPath(use.Operation) == operation.Path) : null;
            if (use is null || !player.Tutorials.IsFree(use.Stage, kind))
                return operation.Answer(player, call);
            player.IsNextPaymentFree = true;
            try
            {
                var answer = operation.Answer(player, call);
                player.Tutorials.GetTutorialFreeChargeData(kind).used = !player.IsNextPaymentFree;
                return answer;
            }
            finally
            {
                player.IsNextPaymentFree = false;
            }
        }
    }
}
