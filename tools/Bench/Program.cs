using Lexora.Bench;

if (args is ["look", var folder])
{
    LookPictures.Save(folder);
    return;
}
DrawingBench.Run();
SwapBench.Run();
LevelBench.Run();
