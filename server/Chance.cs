namespace Vantor.Server;

public static class Chance
{
    /// <summary>Chance that is the same for the same words, on every machine and in every year.</summary>
    public static Random Of(string words)
    {
        var seed = 2166136261u;
        foreach (var letter in words)
            seed = (seed ^ letter) * 16777619;
        // words that differ little must not begin alike
        seed = (seed ^ seed >> 15) * 0x85EBCA6B;
        return new((int)(seed ^ seed >> 13));
    }

    extension(Random chance)
    {
        /// <summary>One of some choices, each as likely as the others.</summary>
        public T Pick<T>(IReadOnlyList<T> choices) => choices[chance.Next(choices.Count)];

        /// <summary>Choices in any order. One that is new among them takes a place, and leaves the others in theirs.</summary>
        public T[] Mix<T>(IEnumerable<T> choices, Func<T, string> nameOf)
        {
            var draw = chance.Next();
            return [.. choices.OrderBy(one => Of($"{draw} {nameOf(one)}").Next())];
        }

        /// <summary>One of some choices, each as likely as its weight says.</summary>
        public T PickWeighted<T>(IReadOnlyList<T> choices, Func<T, float> weight)
        {
            var sum = 0d;
            for (var index = 0; index < choices.Count; index++)
                sum += weight(choices[index]);
            var left = chance.NextDouble() * sum;
            for (var index = 0; index < choices.Count; index++)
                if ((left -= weight(choices[index])) < 0)
                    return choices[index];
            return choices[^1];
        }
    }
}
