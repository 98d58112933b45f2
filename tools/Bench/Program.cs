using Lexora.Bench;

SwapBench.Run();
