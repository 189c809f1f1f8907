namespace Vantor.Server;

/// <summary>Creates repeatable random generators, and adds methods to <see cref="Random"/>.</summary>
public static class RandomExtensions
{
    /// <summary>Returns a random generator that is seeded with a text: the same text gives the same numbers on every machine.</summary>
    public static Random CreateSeededRandom(string seedText)
    {
        // calculates a hash of the text with the FNV-1a algorithm
        var hash = 2166136261u;
        foreach (var letter in seedText)
            hash = (hash ^ letter) * 16777619;

        // mixes the bits once more, because similar texts would otherwise give generators that start with similar numbers
        hash = (hash ^ (hash >> 15)) * 0x85EBCA6B;
        hash ^= hash >> 13;
        return new(Seed: (int)hash);
    }

    extension(Random random)
    {
        /// <summary>Returns one of the choices; all are equally likely.</summary>
        public T Pick<T>(IReadOnlyList<T> choices) => choices[random.Next(choices.Count)];

        /// <summary>Returns the choices in random order. If a later version of the game adds a choice, the others keep their order for the same
        /// seed.</summary>
        public T[] ShuffleReproducibly<T>(IEnumerable<T> choices, Func<T, string> getName)
        {
            // each choice gets a random number that depends only on the seed and its own name
            var seed = random.Next();
            return [.. choices.OrderBy(choice => CreateSeededRandom($"{seed} {getName(choice)}").Next())];
        }

        /// <summary>Returns one of the choices. The weights say how likely each choice is.</summary>
        public T PickWeighted<T>(IReadOnlyList<T> choices, Func<T, float> getWeight)
        {
            var totalWeight = 0d;
            for (var index = 0; index < choices.Count; index++)
                totalWeight += getWeight(choices[index]);

            // imagines the choices in a row, each as long as its weight, and returns the one at a random position
            var distanceToPosition = random.NextDouble() * totalWeight;
            for (var index = 0; index < choices.Count; index++)
            {
                distanceToPosition -= getWeight(choices[index]);
                if (distanceToPosition < 0)
                    return choices[index];
            }

            // reached only if all weights are 0, or through a rounding error
            return choices[^1];
        }
    }
}
