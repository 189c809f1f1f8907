namespace Vantor.Server;

/// <summary>What players have learnt, and what they may try for nothing.</summary>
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

        /// <summary>Whoever can do something already needs no lesson about it.</summary>
        public void LearnUpTo(int level)
        {
            foreach (var lesson in all)
                if (lesson.Level <= level)
                    player.Learn(lesson.Stage);
        }

        /// <summary>A deed ends its lesson, also when nobody was asked for it.</summary>
        internal void LearnBy(Fact fact)
        {
            foreach (var lesson in all)
                if (lesson.Deed?.Invoke(fact) == true)
                    player.Learn(lesson.Stage);
        }

        /// <summary>Carries out an operation. The free first use that its caller names waives the price, if it fits and is still there.</summary>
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
