namespace Vantor.Server;

/// <summary>Creates repeatable random generators, and adds methods to <see cref="Random"/>.</summary>
public static class RandomExtensions
{
    /// <summary>Returns a random generator that is seeded with a text: the same text gives the same numbers on every machine.</summary>
    public static Random CreateSeededRandom(string seedText)
    {
        var seed = 2166136261u;
        foreach (var letter in seedText)
            seed = (seed ^ letter) * 16777619;

        // mixes the bits once more, because similar texts would otherwise give generators that start with similar numbers
        seed = (seed ^ seed >> 15) * 0x85EBCA6B;
        return new((int)(seed ^ seed >> 13));
    }

    extension(Random random)
    {
        /// <summary>Returns one of the choices; all are equally likely.</summary>
        public T Pick<T>(IReadOnlyList<T> choices) => choices[random.Next(choices.Count)];

        /// <summary>Returns the choices in random order. If a later version of the game adds a choice, the others keep their order for the same
        /// seed.</summary>
        public T[] ShuffleReproducibly<T>(IEnumerable<T> choices, Func<T, string> getName)
        {
            var seed = random.Next();
            return [.. choices.OrderBy(choice => CreateSeededRandom($"{seed} {getName(choice)}").Next())];
        }

        /// <summary>Returns one of the choices. The weights say how likely each choice is.</summary>
        public T PickWeighted<T>(IReadOnlyList<T> choices, Func<T, float> getWeight)
        {
            var sum = 0d;
            for (var index = 0; index < choices.Count; index++)
                sum += getWeight(choices[index]);
            var remaining = random.NextDouble() * sum;
            for (var index = 0; index < choices.Count; index++)
                if ((remaining -= getWeight(choices[index])) < 0)
                    return choices[index];
            return choices[^1];
        }
    }
}
