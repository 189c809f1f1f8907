namespace Vantor.Server;

/// <summary>Marks tutorials as completed, and makes the first use of some operations free.</summary>
public static class Lessons
{
    const string Header = "ftuefree";

    static readonly ILessons[] features = Kinds.Make<ILessons>();
    static readonly Lesson[] all = [.. features.SelectMany(static feature => feature.Lessons)];
    static readonly FreeUse[] freeUses = [.. features.SelectMany(static feature => feature.FreeUses)];

    extension(Player player)
    {
        PlayerTutorialData Tutorials => player.Get<PlayerTutorialData>();

        public void Learn(TutorialStageType stage)
        {
            player.Tutorials.SetTutorialStageHasComplete(stage);
            if (stage == TutorialStageType.FirstAuction)
                player.Tutorials.currentTutorial = TutorialStageType.None;
        }

        /// <summary>Marks all tutorials up to a level as completed, for players who already know these features.</summary>
        public void LearnUpTo(int level)
        {
            foreach (var lesson in all)
                if (lesson.Level <= level)
                    player.Learn(lesson.Stage);
        }

        /// <summary>Marks the tutorials that an event completes, even if they haven't started yet.</summary>
        internal void LearnBy(Fact playerEvent)
        {
            foreach (var lesson in all)
                if (lesson.Deed?.Invoke(playerEvent) == true)
                    player.Learn(lesson.Stage);
        }

        /// <summary>Runs an operation. Its price is waived if the request names a free first use that belongs to the operation and is still
        /// available.</summary>
        internal object Answer(Operation operation, Call call)
        {
            var use = Enum.TryParse<TutorialFreeChargeType>(call.Header(Header), out var kind)
                ? Array.Find(freeUses, use => use.Kind == kind && EndpointPaths.Of(use.Operation) == operation.Path) : null;
            if (use is null || !player.Tutorials.IsFree(use.Stage, kind))
                return operation.Answer(player, call);
            player.PaysNothing = true;
            try
            {
                var answer = operation.Answer(player, call);
                player.Tutorials.GetTutorialFreeChargeData(kind).used = !player.PaysNothing;
                return answer;
            }
            finally
            {
                player.PaysNothing = false;
            }
        }
    }
}
